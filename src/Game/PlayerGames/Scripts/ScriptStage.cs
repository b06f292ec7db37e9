namespace Hubbub.Game.PlayerGames;

/// <summary>Something of a script that is laid out and drawn in every frame.</summary>
internal interface IStaged
{
    /// <summary>What it costs, with a plain control as 1; 0 once it is gone.</summary>
    int Weight { get; }

    /// <summary>How much of the screen it paints, at most 1.</summary>
    float Coverage => 0;

    /// <summary>It shows, and the player can work it with the pointer.</summary>
    bool TakesPointer => false;

    void Destroy();
}

/// <summary>
/// Limits what scripts put on the screen. Layout and drawing happen after a script has returned, where its time limit does not reach.
/// </summary>
internal sealed class ScriptStage(ScriptWatch watch)
{
    private const int MaxWeight = 10_000;
    private const int LongestText = 16_000;
    private const int CharactersPerWeight = 50;
    private const int LargestTextSize = 500;
    private const float Farthest = 1_000_000;

    /// <summary>
    /// Screens, painted one over the other in each frame. Many times what a game needs, and still no trouble for a slow machine.
    /// </summary>
    private const int MaxLayers = 100;

    // Counts do not tell what things cost to draw: that depends on their sizes, and on the machine. So the frames are watched, too.
    private const float StalledFrame = 1.5f;
    private const int MaxStalls = 2;

    /// <summary>Sound frames that make up for a stalled one, so that a quick frame in between hides nothing.</summary>
    private const int FramesPerStall = 30;

    /// <summary>A stage below this is not to blame for a stall.</summary>
    private const int LightWeight = 50;

    private readonly List<IStaged> _staged = [];

    /// <summary>Never too low: what has gone or become lighter is taken off only when the limit seems to be reached.</summary>
    private int _weight;
    private int _owedFrames;

    public static ScriptStage Current => ScriptClient.Current.Stage;

    /// <summary>A script has asked where the pointer is.</summary>
    public bool ReadsPointer { get; set; }

    /// <summary>The game is played with a free pointer.</summary>
    public bool NeedsPointer => ReadsPointer || _staged.Exists(static staged => staged.TakesPointer);

    public static string Shorten(string? text) => text is { Length: > LongestText } ? text[..LongestText] : text ?? "";

    public static int WeightOf(string text) => text.Length / CharactersPerWeight;

    public static int TextSize(int wish) => Math.Clamp(wish, 1, LargestTextSize);

    /// <summary>A place or a length that the engine can count with.</summary>
    public static float Finite(float value) => float.IsNaN(value) ? 0 : Math.Clamp(value, -Farthest, Farthest);

    public static Vector2 Finite(ScriptPoint point) => Finite(point.ToVector());

    private static Vector2 Finite(Vector2 point) => new(Finite(point.X), Finite(point.Y));

    /// <summary>Before its object is made.</summary>
    public void Add(IStaged staged)
    {
        Reserve(1);
        _staged.Add(staged);
    }

    /// <summary>The text as it can be shown.</summary>
    public string Admit(string? text)
    {
        var shown = Shorten(text);
        Reserve(WeightOf(shown));
        return shown;
    }

    /// <exception cref="ScriptStoppedException">There is no room for that.</exception>
    public void Reserve(int weight)
    {
        if (_weight + weight > MaxWeight)
            watch.CheckCount(Weigh() + weight, MaxWeight, "controls and texts");
        _weight += weight;
    }

    /// <summary>
    /// Once in each frame, with the seconds that the last one took. True when what stands here brings the game to a standstill.
    /// </summary>
    public bool Stalls(float seconds)
    {
        var isToBlame = seconds > StalledFrame && Weigh() > LightWeight;
        _owedFrames = isToBlame ? _owedFrames + FramesPerStall : Math.Max(0, _owedFrames - 1);
        return isToBlame && _owedFrames > MaxStalls * FramesPerStall;
    }

    /// <summary>Before each picture. What is small when it is made may have grown since.</summary>
    public bool IsBuried() => _staged.Count > MaxLayers && _staged.Sum(static staged => staged.Coverage) > MaxLayers;

    public void Clear()
    {
        foreach (var staged in _staged)
            staged.Destroy();
        Weigh();
    }

    private int Weigh()
    {
        _staged.RemoveAll(staged => staged.Weight == 0);
        return _weight = _staged.Sum(staged => staged.Weight);
    }
}
