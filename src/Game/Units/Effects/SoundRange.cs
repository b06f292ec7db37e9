using Hubbub.Engine.Audio;

namespace Hubbub.Game.Units;

/// <summary>Lends the sounds of an <see cref="AniTrigger"/> or an <see cref="Audio3DSource"/> another fall-off than their own.</summary>
public sealed class SoundRange : Component
{
    /// <summary>Full volume up to this distance.</summary>
    public float near = 4;

    /// <summary>Silent from this distance on.</summary>
    public float far = 36;

    public void ApplyTo(PlayingSound sound) => sound.SetRange(near, far);
}
