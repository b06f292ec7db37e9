using Hubbub.Engine.Audio;

namespace Hubbub.Game.Units;

/// <summary>Something on a map that is heard as long as it is there, the louder the nearer.</summary>
public sealed class Audio3DSource : Component
{
    public string audio_ID = "";

    private PlayingSound _sound;

    protected override void OnEnable() => _sound = GameManager.Get().PlayFX(audio_ID, Transform);

    protected override void OnDisable() => _sound.Stop();
}
