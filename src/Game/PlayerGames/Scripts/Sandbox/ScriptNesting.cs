namespace Hubbub.Game.PlayerGames;

/// <summary>
/// An upper bound for how deeply the parser will recurse on a text: once for each bracket and block, and once for each link of a chain
/// such as a + b + c or a.b.c.
/// </summary>
internal sealed class ScriptNesting
{
    private readonly Stack<Level> _outer = [];
    private Level _level;

    /// <summary>The chains around the open brackets and blocks. They count at once: a text need never close them.</summary>
    private int _outerChains;

    /// <summary>The bars of the short form of a function, |x, y| x, which has no closing token.</summary>
    private int _lambdas;

    /// <summary>A comma between the bars ends no expression.</summary>
    private bool IsInParameters => _lambdas % 2 == 1;

    private int Depth => _outerChains + _lambdas + Math.Max(_level.Deepest, _level.Chain + _level.Inner);

    /// <summary>Gives up with a number above <paramref name="limit"/> as soon as it gets there.</summary>
    public static int Measure(string text, int limit)
    {
        var nesting = new ScriptNesting();
        var deepest = 0;
        var followsOperand = false;
        foreach (var token in LuaInternals.TokensOf(text))
        {
            nesting.Take(token, followsOperand);
            followsOperand = token is "Name" or "Number" or "String" or "End" || token.StartsWith("Brk_Close", StringComparison.Ordinal);
            deepest = Math.Max(deepest, nesting.Depth);
            if (deepest > limit)
                break;
        }
        return deepest;
    }

    private void Take(string token, bool followsOperand)
    {
        if (!IsInParameters && StartsAnew(token, followsOperand))
            EndChain();
        _level.Chain++;
        if (token == "Lambda")
            _lambdas++;
        else if (token is "Function" or "Do" or "If" or "Repeat" || token.StartsWith("Brk_Open", StringComparison.Ordinal))
            Open();
        else if (token is "End" or "Until" || token.StartsWith("Brk_Close", StringComparison.Ordinal))
            Close();
    }

    /// <summary>A statement or an entry of a list begins here.</summary>
    private static bool StartsAnew(string token, bool followsOperand) =>
        token is "Comma" or "SemiColon" or "Op_Assignment" or "Local" or "If" or "ElseIf" or "Do" or "Repeat"
        || (followsOperand && token is "Name" or "Function");

    private void EndChain() => _level = new Level { Deepest = Math.Max(_level.Deepest, _level.Chain + _level.Inner) };

    private void Open()
    {
        _outer.Push(_level);
        _outerChains += _level.Chain;
        _level = default;
    }

    private void Close()
    {
        if (_outer.Count == 0)
            return;
        EndChain();
        var inner = _level.Deepest;
        _level = _outer.Pop();
        _outerChains -= _level.Chain;
        _level.Inner = Math.Max(_level.Inner, inner);
    }

    private struct Level
    {
        /// <summary>Tokens of the expression at hand.</summary>
        public int Chain;

        /// <summary>The deepest bracket or block within that expression.</summary>
        public int Inner;

        /// <summary>The deepest of the expressions before it.</summary>
        public int Deepest;
    }
}
