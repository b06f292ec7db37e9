using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

/// <summary>
/// Turns text into a function. The parser calls itself for every bracket, so it works on a thread with a stack that is deep enough for the
/// longest text there may be.
/// </summary>
internal static class ScriptCompiler
{
    private const int LongestText = 64 << 10,
        StackSize = 128 << 20;

    public static DynValue Compile(Script lua, string text, string? name)
    {
        if (text.Length > LongestText)
            throw new ScriptRuntimeException($"a script is longer than {LongestText} letters");
        DynValue? function = null;
        Exception? failure = null;
        var thread = new Thread(
            () =>
            {
                try
                {
                    function = lua.LoadString(text, codeFriendlyName: name);
                }
                catch (Exception exception)
                {
                    failure = exception;
                }
            },
            StackSize
        )
        {
            IsBackground = true,
        };
        thread.Start();
        thread.Join();
        return function ?? throw new ScriptRuntimeException((failure as InterpreterException)?.DecoratedMessage ?? failure!.Message);
    }
}
