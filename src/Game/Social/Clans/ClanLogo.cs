using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Social;

internal static class ClanLogo
{
    /// <summary>Stands for clans that have not drawn anything yet.</summary>
    public static Sprite? Default => Host.Current.Sprites.Find("Models/Items/ClanFlag");
}
