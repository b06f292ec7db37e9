namespace Hubbub.Engine.Services;

/// <summary>Small values that outlive the program.</summary>
public sealed class PreferenceStore(string? folder)
{
    internal string? Folder => folder;

    public void Flush() { }
}
