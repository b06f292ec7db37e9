namespace Hubbub.Game.Session;

/// <summary>Plays sounds for the cues of an animation, one after the other or by chance.</summary>
public sealed class AnimationEventSound : Component
{
    public List<string> clipNames = [];

    /// <summary>Also sounds when the object appears for the first time.</summary>
    public bool isStartPlay;

    public bool isRandom;

    private int soundNum;

    public void SoundPlay()
    {
        if (clipNames.Count == 0)
            return;
        if (isRandom)
            soundNum = Host.Current.Random.Next(clipNames.Count);
        GameManager.Get().PlayFX(clipNames[soundNum]);
        if (!isRandom)
            soundNum = (soundNum + 1) % clipNames.Count;
    }

    protected override void OnStart()
    {
        if (isStartPlay)
            SoundPlay();
    }
}
