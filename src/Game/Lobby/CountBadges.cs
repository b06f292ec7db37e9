using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

internal static class CountBadges
{
    private const int Most = 99;

    /// <summary>Says how many things wait; a badge for none is not there.</summary>
    public static void ShowCount(this Panel badge, int count)
    {
        badge.GameObject.SetActive(count > 0);
        badge.Label = count > Most ? $"{Most}+" : $"{count}";
    }
}
