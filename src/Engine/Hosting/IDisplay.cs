using Hubbub.Engine.Hosting.Displays;
using Hubbub.Engine.Input;

namespace Hubbub.Engine.Hosting;

/// <summary>Where a host is seen and touched: a window, an offscreen surface, or nothing.</summary>
public interface IDisplay : IDisposable
{
    /// <summary>The drawable area in pixels; 0 by 0 while minimised.</summary>
    Size Size { get; }

    /// <summary>Dots per inch, for gestures that are measured in millimetres.</summary>
    float Dpi { get; }

    /// <summary>Pictures a second that the screen can show.</summary>
    float RefreshRate { get; }

    /// <summary>The player closed the window.</summary>
    bool IsCloseRequested { get; }

    /// <summary>It fills the whole screen. What is no window does not change.</summary>
    bool IsFullscreen
    {
        get => false;
        set { }
    }

    /// <summary>What was shown is gone and has to be shown again, though nothing in it changed.</summary>
    bool HasLostPicture => false;

    /// <summary>What to draw with; none when headless.</summary>
    IGraphicsContext? Graphics { get; }

    /// <summary>Moves what happened since the last frame into <paramref name="input"/>.</summary>
    void CollectEvents(InputState input);

    /// <summary>Where text is being typed, in pixels, so that an input method shows its candidates there; none ends typing.</summary>
    void EditText(Rect? area);

    /// <summary>A field has taken what an input method was composing, which begins anew.</summary>
    void EndComposition() { }

    /// <summary>Hides the pointer and holds it in the window, or lets it go.</summary>
    /// <returns>Whether it is caught now.</returns>
    bool CatchPointer(bool caught) => false;

    /// <summary>The letter or sign that the player's keyboard has there; none for keys that are alike everywhere.</summary>
    string? LetterOn(Key key) => null;

    /// <summary>Shows what was drawn.</summary>
    void Present();
}

/// <summary>A screen that only has a size: for tests, which post their own input.</summary>
public sealed class HeadlessDisplay(Size size) : IDisplay
{
    public Size Size { get; set; } = size;
    public float Dpi => 96;
    public float RefreshRate => 60;
    public bool IsCloseRequested { get; set; }
    public bool IsFullscreen { get; set; }
    public IGraphicsContext? Graphics => null;

    /// <summary>Off by default, so that a test can click anywhere at any time.</summary>
    public bool CanCatchPointer { get; set; }

    /// <summary>What is printed where a letter is not the usual one.</summary>
    public Dictionary<Key, string> Letters { get; } = [];

    /// <summary>Where text is being typed. Only a test says so, as nothing is painted.</summary>
    public Rect? Edited { get; private set; }

    public bool CatchPointer(bool caught) => caught && CanCatchPointer;

    public string? LetterOn(Key key) => Letters.GetValueOrDefault(key);

    public void CollectEvents(InputState input) { }

    public void EditText(Rect? area) => Edited = area;

    public void Present() { }

    public void Dispose() { }
}
