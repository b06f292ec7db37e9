namespace Hubbub.Engine.Audio;

/// <summary>The running host's sounds, short to write.</summary>
public static class Sounds
{
    /// <inheritdoc cref="AudioSystem.Play"/>
    public static PlayingSound Play(string name, Transform? at = null, float volume = 1, float delay = 0, float pitch = 1) =>
        Host.Current.Audio.Play(name, at, volume, delay, pitch);

    /// <inheritdoc cref="AudioSystem.Stop"/>
    public static void Stop(string name, float? fade = null) => Host.Current.Audio.Stop(name, fade);
}

/// <summary>The running host's music, short to write.</summary>
public static class Music
{
    public static string Current => Host.Current.Audio.Music.Current;

    /// <inheritdoc cref="MusicPlayer.Play"/>
    public static void Play(string name, float fadeIn = 1, float fadeOut = 1, float delay = 0) =>
        Host.Current.Audio.Music.Play(name, fadeIn, fadeOut, delay);

    public static void Stop(float fade = 1) => Host.Current.Audio.Music.Stop(fade);
}
