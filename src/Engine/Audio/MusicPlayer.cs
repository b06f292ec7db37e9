namespace Hubbub.Engine.Audio;

/// <summary>One piece of music at a time, with a cross-fade to the next.</summary>
public sealed class MusicPlayer(AudioSystem audio)
{
    private PlayingSound _playing;

    /// <summary>The name of the piece that is playing; empty when none is.</summary>
    public string Current { get; private set; } = "";

    /// <summary>Changes over to another piece. The one that is already playing just plays on; an empty name means silence.</summary>
    public void Play(string name, float fadeIn = 1, float fadeOut = 1, float delay = 0)
    {
        if (Current == name && (_playing.GoesOn || name == ""))
            return;
        _playing.Stop(fadeOut);
        Current = name;
        _playing = name == "" ? default : audio.PlayMusic(name, delay).FadeIn(fadeIn);
    }

    public void Stop(float fade = 1) => Play("", fadeOut: fade);
}
