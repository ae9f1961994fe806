import { computed, reactive } from 'vue'
import { get, post } from '@/api'
import { ask, showLoad } from '@/common/feedback'
import { useFigures, useLoaded } from '@/common/loaded'
import type { UserAddress } from '@/common/userAddress'
import { plainAccount } from '@/kits/forms/digits'
import { describePosition, pickPlace } from '@/kits/place/position'
import type { RegionChoice } from '@/kits/place/regions'
import { permissions } from '@/phone/permissions'
import { onPageLoad, usePage } from '@/stack/page'

/** Passed from the address book to the form, because the form's own record has only region codes, no names. */
export interface AddressInfo extends RegionNames {
  id: UserAddress['id']
}

interface RegionNames {
  provinceName: string
  cityName: string
  areaName: string
  streetName: string
}

/** An address in the backend's format. */
interface AddressRecord {
  /** Empty for a new address. */
  address_id: UserAddress['id']
  name: string
  mobile: string
  /** The leading 2, 4 and 6 digits of the district's code. */
  province: string
  city: string
  area: string
  /** The town's code, or empty. */
  street: string
  address: string
  is_default: number
  tag: string
}

/** A recipient that the backend parsed from pasted text. Any field may be missing. */
export interface PastedAddress {
  name?: string
  mobile?: string[]
  address?: string
  xzq?: { province: string; city: string; district: string; code: string | number }
}

function regionCodes(district: string | number) {
  const code = String(district)
  return { province: code.slice(0, 2), city: code.slice(0, 4), area: code.slice(0, 6) }
}

/**
 * The form for a new address, or for the one that the address book passed as `info`. The region comes from the region picker (`<kCity>`
 * with `cityChange`), a map (`locate`) or pasted text (`<PasteBox>` with `fillPasted`).
 */
export function useAddressForm() {
  const info = usePage().query.json<AddressInfo>('info')
  const address = reactive<AddressRecord>({
    address_id: info?.id ?? '', name: '', mobile: '', province: '', city: '', area: '', street: '', address: '', is_default: 0, tag: '',
  })
  const names = reactive<RegionNames>({ provinceName: '', cityName: '', areaName: '', streetName: '' })

  /** The form waits for the saved address; otherwise typed and loaded values could overwrite each other. */
  const saved = useLoaded(options => get<{ info: AddressRecord }>('getAd_Info', { address_id: info!.id }, options), fill)
  if (info) onPageLoad(saved.load)
  else saved.value = true

  function fill({ info: { name, mobile, province, city, area, street, address: detail, is_default, tag } }: { info: AddressRecord }) {
    Object.assign(address, { name, mobile, province, city, area, street, address: detail, is_default: Number(is_default), tag: tag ?? '' })
    const { provinceName, cityName, areaName, streetName } = info!
    Object.assign(names, { provinceName, cityName, areaName, streetName })
    return true
  }

  const recognises = useFigures(
    options => post<{ open?: boolean } | null>('postAd_geoResolution', { module_name: 'ZqExpress' }, options), data => data?.open === true,
    { once: true },
  )

  return reactive({
    edits: Boolean(info),
    address,
    names,
    saved,
    /** Whether the operator offers parsing of pasted text. */
    recognises,
    region: computed(() => names.provinceName + names.cityName + names.areaName + names.streetName),
    areaCode: computed(() => [address.province, address.city, address.area]),

    /** Fields missing from the text keep their typed values, unless `anew` is set. */
    fillPasted({ name, mobile, address: detail, xzq }: PastedAddress, anew = false) {
      const old = anew ? { name: '', mobile: '', address: '' } : address
      const number = plainAccount(String(mobile?.[0] ?? ''), 11)
      Object.assign(address, { name: name || old.name, mobile: number || old.mobile, address: detail || old.address })
      if (!xzq?.code && !anew) return
      const { province = '', city = '', district = '', code = '' } = xzq ?? {}
      Object.assign(address, { ...regionCodes(code), street: '' })
      Object.assign(names, { provinceName: province, cityName: city, areaName: district, streetName: '' })
    },

    cityChange({ province, city, area }: RegionChoice) {
      Object.assign(address, { province: province.value, city: city!.value, area: area!.value, street: '' })
      Object.assign(names, { provinceName: province.label, cityName: city!.label, areaName: area!.label, streetName: '' })
    },

    async locate() {
      if (await permissions.request('android.permission.ACCESS_FINE_LOCATION') !== 1) {
        if (await ask('定位权限未开启或者被拒绝，请前去配置查看吧~', { title: '提示' })) void permissions.openSettings()
        return
      }
      const place = await pickPlace('定位取消或者失败')
      if (!place) return
      showLoad()
      const found = await describePosition({ lng: place.longitude, lat: place.latitude }, { refused: '接口请求失败' })
      if (!found) return
      const { province, city, district, township, adcode, towncode } = found.addressComponent
      // The town stays in the detail although the region also has it, because courier orders have no street field.
      const [, detail = ''] = found.formatted_address.split(province + city + district)
      Object.assign(address, { ...regionCodes(adcode), street: towncode, address: detail })
      Object.assign(names, { provinceName: province, cityName: city, areaName: district, streetName: township })
    },
  })
}

export type AddressForm = ReturnType<typeof useAddressForm>
