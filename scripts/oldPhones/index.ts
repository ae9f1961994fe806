// Lists the features in the client's sources that the oldest supported phones lack: `npm test -- compat`.
import { join, relative } from 'node:path'
import { root } from '../setup.mjs'
import { checkSources, readFiles } from './check.ts'
import { minimums } from './minimums.ts'

const findings = checkSources(readFiles(join(root, 'src')))
for (const { file, line, feature, problem, advice } of findings) console.log(`${relative(root, file)}:${line}  "${feature}" ${problem}\n    ${advice}`)
if (findings.length) console.log(`The client has to run on iOS ${minimums.ios} and in Chromium ${minimums.chromium}.`)
process.exit(findings.length ? 1 : 0)
