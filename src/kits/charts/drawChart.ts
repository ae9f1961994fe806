import {
  BarController, BarElement, CategoryScale, Chart, LinearScale, LineController, LineElement, PointElement, Tooltip,
  type ChartConfiguration, type ScriptableContext,
} from 'chart.js'
import type { ChartLook, ChartSeries } from './chart'

Chart.register(BarController, BarElement, CategoryScale, LinearScale, LineController, LineElement, PointElement, Tooltip)

const towards = (color: string, shade: string) => ({ chart: { ctx, scales }, parsed }: ScriptableContext<'bar'>) => {
  if (!parsed || !scales.y) return color
  const gradient = ctx.createLinearGradient(0, scales.y.getPixelForValue(0), 0, scales.y.getPixelForValue(parsed.y ?? 0))
  gradient.addColorStop(0, color)
  gradient.addColorStop(1, shade)
  return gradient
}

const line = (color: string) => ({
  backgroundColor: color, borderColor: color, borderWidth: 2, cubicInterpolationMode: 'monotone',
  pointRadius: 0, pointHitRadius: 20, pointHoverRadius: 4,
})

/** The gap is a transparent border, because Chart.js places fixed-width columns edge to edge. */
const column = (color: string, { width, gap, touched }: NonNullable<ChartLook['columns']>, shade?: string) => ({
  backgroundColor: shade ? towards(color, shade) : color, hoverBackgroundColor: touched,
  barThickness: width + gap, borderColor: 'transparent', hoverBorderColor: 'transparent', borderWidth: { left: gap / 2, right: gap / 2 },
  borderRadius: { topLeft: (width + gap) / 2, topRight: (width + gap) / 2 },
})

function configure(box: Element, categories: readonly string[], series: readonly ChartSeries[], look: ChartLook): ChartConfiguration {
  const theme = getComputedStyle(box)
  const themed = (name: string) => theme.getPropertyValue(name).trim()
  const colorOf = (given: string, index: number) => given || themed(['--brand', '--success', '--warning'][index % 3]!)
  const { columns, dash = 0, axis = true, padding = { top: 12 } } = look
  const countsOnly = series.every(({ data }) => data.every(each => Number.isInteger(Number(each))))
  const ticks = { color: themed('--text-3'), font: { family: theme.fontFamily, size: 11 } }

  return {
    type: columns ? 'bar' : 'line',
    data: {
      labels: [...categories],
      datasets: series.map(({ name, data, color = '', shade }, index) => ({
        label: name,
        data: data.map(Number),
        ...columns ? column(colorOf(color, index), columns, shade) : line(colorOf(color, index)),
      } as ChartConfiguration['data']['datasets'][number])),
    },
    options: {
      maintainAspectRatio: false,
      layout: { padding },
      interaction: { mode: 'index', intersect: false },
      events: ['click', 'touchstart', 'touchmove', 'mousemove', 'mouseout'],
      scales: {
        x: {
          display: axis, grid: { display: false }, border: { color: themed('--line') },
          ticks: { ...ticks, maxRotation: 0, autoSkipPadding: 8 },
        },
        y: {
          ticks: { ...ticks, display: categories.length > 0, maxTicksLimit: 6, precision: countsOnly ? 0 : undefined }, grid: { color: themed('--line') },
          border: { display: false, dash: dash ? [dash, dash] : [] },
        },
      },
      plugins: {
        tooltip: {
          backgroundColor: 'rgb(35 31 28 / 88%)', cornerRadius: 8, padding: 10, boxPadding: 4, titleFont: ticks.font, bodyFont: ticks.font,
        },
      },
    },
  }
}

type Given = [categories: readonly string[], series: readonly ChartSeries[], look: ChartLook]

export function drawChart(canvas: HTMLCanvasElement, ...given: Given) {
  const chart = new Chart(canvas, configure(canvas, ...given))
  return {
    change(...next: Given) {
      const { data, options } = configure(canvas, ...next)
      Object.assign(chart, { data, options })
      chart.update()
    },
    close: () => chart.destroy(),
  }
}
