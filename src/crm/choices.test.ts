/** @jest-environment ./backend/testing/environment.ts */
import { fetchCustomersForDropdown, fetchUsersForAssignment } from './choices';
import { aCompany } from './testRows';

test('a customer is offered with their phone, and a colleague without a name by e-mail address, but nobody who has left', async () => {
  const { companyId, userId, add } = await aCompany();
  const customer = { name: 'Anil Malik', phone: '+971 50 111 2233' };
  const id = await add('customers', customer);
  expect(await fetchCustomersForDropdown(companyId)).toEqual([{ id, ...customer }]);
  const nameless = await add('users', { email: 'new@oasis.example' });
  await add('users', { name: 'Omar', email: 'left@oasis.example', status: 'inactive' });
  expect(await fetchUsersForAssignment(companyId)).toEqual([
    { id: userId, name: 'Sara' },
    { id: nameless, name: 'new@oasis.example' },
  ]);
});
