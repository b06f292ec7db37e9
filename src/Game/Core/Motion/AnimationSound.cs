using Hubbub.Engine.Audio;

namespace Hubbub.Game.Core;

/// <summary>Plays sounds where its object is, one after the other: a cue of an animation calls for each.</summary>
public sealed class AnimationSound : Component
{
    public List<string> clips = [];

    private int soundNum;

    public void SoundPlay()
    {
        if (clips.Count == 0)
            return;
        Sounds.Play(clips[soundNum], Transform);
        soundNum = (soundNum + 1) % clips.Count;
    }
}
