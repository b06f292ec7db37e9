namespace Hubbub.LocalServer;

/// <summary>The one source of chance for all that a server decides, so that the same seed and the same input give the same run.</summary>
internal static class ServerRandom
{
    [ThreadStatic]
    private static Random? _current;

    /// <summary>That of the server which is starting or stepping on this thread.</summary>
    public static Random Current
    {
        get => _current ?? throw new InvalidOperationException("No server runs on this thread.");
        set => _current = value;
    }

    public static T Pick<T>(IReadOnlyList<T> choices) => choices[Current.Next(choices.Count)];
}
