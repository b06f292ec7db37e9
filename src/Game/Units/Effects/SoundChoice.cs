namespace Hubbub.Game.Units;

internal static class SoundChoice
{
    /// <summary>Plays one of the sounds, chosen at random; nothing for an empty list.</summary>
    public static void PlayOne(this IReadOnlyList<string> sounds, Transform? at)
    {
        if (sounds.Count > 0)
            GameManager.Get().PlayFX(sounds[Host.Current.Random.Next(sounds.Count)], at);
    }
}
