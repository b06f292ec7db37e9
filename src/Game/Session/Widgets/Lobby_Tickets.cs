using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>How many option and dye tickets the player has. It is redrawn only by the screen that it stands on.</summary>
[Rectangle]
public sealed class Lobby_Tickets : Component
{
    public Text? textOptionRecipeCount;
    public Text? textDyeRecipeCount;

    public void Refresh()
    {
        textOptionRecipeCount?.Text = CountOf(ItemIDs.SCROLL_OPTION);
        textDyeRecipeCount?.Text = CountOf(ItemIDs.SCROLL_DYE);
    }

    private static string CountOf(int ticket) => $"{MyPlayer.Get()?.GetItemCountByDataID(ticket, checkUntilAt: false, checkCount: false) ?? 0}";
}
