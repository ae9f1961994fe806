import { ownBooks } from '../../books'
import { seedApplications, seedFees, seedPlots, seedRepairs, type Application } from './seed'

/** Housing estates, users' home bindings, fee orders and repair reports. */
export const propertyBooks = ownBooks(() => {
  const plots = seedPlots()
  const applications = seedApplications(plots)
  return {
    plots,
    applications,
    orders: seedFees(plots, applications as [Application]),
    repairs: seedRepairs(applications),
    /** How long the property company takes to approve a new application. */
    pace: 60_000,
  }
})
