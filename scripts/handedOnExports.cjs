/**
 * Modules run when something of them is first needed (see metro.config.cjs), but of an index file with plain exports the
 * bundler would run all that it hands on. So it hands on each name when somebody asks for it.
 */
module.exports = ({ template, types: t }) => {
  const mark = template(`Object.defineProperty(exports, '__esModule', { value: true });`);
  const handOn = template(`
    Object.defineProperty(exports, NAME, {
      enumerable: true,
      get: function () { return require(SOURCE)[OWN_NAME]; }
    });
  `);
  const getName = ({ name, value }) => t.stringLiteral(name ?? value);
  const isHandedOn = ({ source, specifiers }) =>
    source &&
    specifiers.every((specifier) => t.isExportSpecifier(specifier) && specifier.local.name !== 'default');

  return {
    visitor: {
      Program: {
        exit({ node }) {
          const statements = node.body.filter((one) => t.isExportNamedDeclaration(one) && isHandedOn(one));
          if (statements.length === 0) return;
          const getters = statements.flatMap(({ source, specifiers }) =>
            specifiers.map(({ local, exported }) =>
              handOn({ NAME: getName(exported), SOURCE: source, OWN_NAME: getName(local) }),
            ),
          );
          node.body = [mark(), ...getters, ...node.body.filter((one) => !statements.includes(one))];
        },
      },
    },
  };
};
