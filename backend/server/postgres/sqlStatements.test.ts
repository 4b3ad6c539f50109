/*
 * Checks that each statement is reported with the line on which it begins.
 */
import { splitStatements } from './sqlStatements';

test('a semicolon ends a statement only outside of text, names, comments and bodies', () => {
  const sql = `-- first; not a statement
create table a (b text default ';''', "c;" int); select 1;

/* two;
   lines */ create function f() returns void language plpgsql as $$
begin perform $x$;$x$; end $$;
insert into a values (1)`;
  // Lines count from 1 at the leading comment; the function is on 5 because the comment before it
  // ends there.
  expect(splitStatements(sql).map(({ line, text }) => [line, text.slice(0, 15)])).toEqual([
    [2, 'create table a '],
    [2, 'select 1'],
    [5, 'create function'],
    [7, 'insert into a v'],
  ]);
});
