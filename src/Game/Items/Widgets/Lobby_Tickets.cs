using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>How many recipes the player has for options and for dyes. Its screen keeps it up to date.</summary>
[Rectangle]
public sealed class Lobby_Tickets : Component
{
    public Text? textOptionRecipeCount,
        textDyeRecipeCount;

    public void Refresh()
    {
        if (MyPlayer.Get() is not { } player)
            return;
        textOptionRecipeCount?.Text = $"{player.GetItemCountByDataID(ItemIDs.SCROLL_OPTION, checkUntilAt: false, checkCount: false)}";
        textDyeRecipeCount?.Text = $"{player.GetItemCountByDataID(ItemIDs.SCROLL_DYE, checkUntilAt: false, checkCount: false)}";
    }
}
