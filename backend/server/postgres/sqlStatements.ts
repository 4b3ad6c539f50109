interface SqlStatement {
  text: string;
  /** The line on which it begins. */
  line: number;
}

/** Comments, strings, quoted names and dollar-quoted bodies, in which a semicolon ends nothing. */
const token =
  /--[^\n]*|\/\*[\s\S]*?\*\/|'(?:[^']|'')*'|"(?:[^"]|"")*"|(\$\w*\$)[\s\S]*?\1|;|\s+|[\w$]+|[^;]/g;

export function splitStatements(sql: string): SqlStatement[] {
  const statements: SqlStatement[] = [];
  let line = 1;
  let current: SqlStatement | undefined;
  for (const [text] of sql.matchAll(token)) {
    const silent = /^(\s|--|\/\*)/.test(text);
    if (!current && !silent && text !== ';') {
      current = { text: '', line };
      statements.push(current);
    }
    if (text === ';') current = undefined;
    else if (current) current.text += text;
    line += text.split('\n').length - 1;
  }
  return statements;
}
