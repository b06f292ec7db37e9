using Hubbub.Engine.Services;
using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

/// <summary>
/// Turns text of any length into a function. The parser recurses and cannot be interrupted, so all but short, flat texts are compiled on
/// a thread with a known stack, which is left behind when time runs out.
/// </summary>
internal sealed class ScriptCompiler(Script lua, ScriptWatch watch)
{
    /// <summary>The interpreter takes what begins like this for its own code, and runs it past every limit.</summary>
    private const string Precompiled = "MoonSharp_dump_b64::";

    /// <summary>Characters. A thread that compiles cannot be stopped, so what it may cost is limited beforehand.</summary>
    private const int LongestSource = 512 << 10;

    private const int DeepestNesting = 20_000;
    private const int StackSize = 128 << 20;
    private const int ShortText = 2000;
    private const int FlatNesting = 30;

    /// <summary>A compile was left behind and may still be writing code: the interpreter must not run again.</summary>
    public bool IsAbandoned { get; private set; }

    /// <param name="name">What errors call it.</param>
    /// <exception cref="InterpreterException">It is no Lua.</exception>
    public DynValue Compile(string text, string? name = null)
    {
        watch.Check();
        if (text.StartsWith(Precompiled, StringComparison.Ordinal))
            throw new ScriptRuntimeException("a script is text, not compiled code");
        if (text.Length <= ShortText && ScriptNesting.Measure(text, FlatNesting) <= FlatNesting)
            return lua.LoadString(text, codeFriendlyName: name);
        if (text.Length > LongestSource)
            throw watch.Stop("its text takes too much memory");
        return CompileOnThread(text, name);
    }

    private DynValue CompileOnThread(string text, string? name)
    {
        DynValue? function = null;
        var failure = "chunk has too many syntax levels";
        var allocated = 0L;
        WorkClock? clock = null;
        var (startedAt, worked, limit) = (0L, 0L, watch.TimeLeft);
        var thread = new Thread(Work, StackSize) { IsBackground = true };
        thread.Start();
        while (!thread.Join(TimeSpan.FromMilliseconds(Math.Max(1, limit - worked))))
        {
            worked = Volatile.Read(ref clock) is { } running ? running.Milliseconds - startedAt : 0;
            if (worked < limit)
                continue;
            IsAbandoned = true;
            throw watch.Stop("it takes too long to compile");
        }
        watch.AddWork(worked, allocated);
        return function ?? throw new ScriptRuntimeException("{0}", failure);

        void Work()
        {
            var own = new WorkClock();
            startedAt = own.Milliseconds;
            Volatile.Write(ref clock, own);
            try
            {
                if (ScriptNesting.Measure(text, DeepestNesting) <= DeepestNesting)
                    function = lua.LoadString(text, codeFriendlyName: name);
            }
            catch (Exception exception)
            {
                failure = ScriptInterpreter.Describe(exception);
            }
            allocated = GC.GetAllocatedBytesForCurrentThread();
            worked = own.Milliseconds - startedAt;
        }
    }
}
