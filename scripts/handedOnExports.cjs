/**
 * A module runs when one of its exports is first used (see metro.config.cjs). But for an index file with plain
 * re-exports, the bundler would run all its modules at once. This makes each re-export run its module at first use.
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
