using Hubbub.Engine.Audio;

namespace Hubbub.Game.Data;

// A sound row goes to the audio system when it is first played. One that cannot leaves its name to the sound that came with the game.
public sealed partial class ResourceManager
{
    private static readonly string[] AudioCategories = [Constants.Key.BGM, Constants.Key.FX, "UI", "3DFX"];

    private readonly HashSet<string> _registeredSounds = [];

    /// <returns>None when it is registered already, has no row, or lacks its category or a clip.</returns>
    public Sound? AudioControllerAddToCategory(string audioID)
    {
        if (_registeredSounds.Contains(audioID) || !soundsByName.TryGetValue(audioID, out var row))
            return null;
        if (!AudioCategories.Contains(row.category) || row.ToSound() is not { } sound)
            return null;
        Host.Current.Audio.Library.Add(audioID, sound);
        _registeredSounds.Add(audioID);
        return sound;
    }

    private void LoadAudioItem(string audioID)
    {
        if (AudioControllerAddToCategory(audioID) != null || !soundsByName.TryGetValue(audioID, out var row))
            return;
        if (!AudioCategories.Contains(row.category) && Host.Current.Audio.Library.Knows(audioID))
            Log.Warning($"No audio category name {row.category} / audioID: {audioID}");
    }

    private void ForgetRegisteredSounds()
    {
        foreach (var name in _registeredSounds)
            Host.Current.Audio.Library.Remove(name);
        _registeredSounds.Clear();
    }
}
