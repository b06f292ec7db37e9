namespace Hubbub.Engine.Services;

/// <summary>What the machine offers around the game's window. The game reaches it through <see cref="Device"/>.</summary>
public interface IDesktop
{
    /// <summary>The player's first language, such as "ko" or "zh-TW".</summary>
    string Locale { get; }

    string Clipboard { get; set; }

    /// <summary>Shows a page in the browser, or begins a mail: the address is absolute and http, https or mailto.</summary>
    /// <returns>False when no program could be started for it.</returns>
    bool Browse(Uri address);

    /// <summary>Lets the player choose a file with one of the endings ("png;jpg").</summary>
    /// <param name="chosen">Gets its path, or none, on any thread.</param>
    /// <param name="failed">Runs instead when the system has no dialog for it.</param>
    void ChooseFile(string title, string endings, Action<string?> chosen, Action failed);
}

/// <summary>A desktop of its own for each host without a window: tests read what the game did and say what the player chose.</summary>
public sealed class HeadlessDesktop : IDesktop
{
    public string Locale { get; set; } = "en";
    public string Clipboard { get; set; } = "";
    public bool HasBrowser { get; set; } = true;
    public bool HasFileDialog { get; set; } = true;
    public List<Uri> Browsed { get; } = [];

    /// <summary>The player's next choices; none is a dialog closed without one.</summary>
    public Queue<string> Choices { get; } = [];

    public bool Browse(Uri address)
    {
        if (HasBrowser)
            Browsed.Add(address);
        return HasBrowser;
    }

    public void ChooseFile(string title, string endings, Action<string?> chosen, Action failed)
    {
        if (HasFileDialog)
            chosen(Choices.TryDequeue(out var file) ? file : null);
        else
            failed();
    }
}
