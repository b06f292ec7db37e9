/*
 * Copies the player's current data into the plate whenever Lobby_Main_Manager asks, which includes
 * changes of profile logo and premium info.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>The player's own plate: face, level and how far the next one is.</summary>
[Rectangle]
public sealed class Lobby_UserInfo : Component
{
    public PlayerFace profile_Image = null!;
    public Text txtLevel = null!,
        txtName = null!,
        txtClanName = null!;
    public Bar sliderExp = null!;
    public Image premiumLevel = null!;

    public void Refresh()
    {
        // Without a player the plate keeps what it showed before.
        if (MyPlayer.Get() is not { } player)
            return;
        profile_Image.Show(player.tplayer);
        txtLevel.Text = $"{player.@public.level}";
        txtName.Text = player.@public.name;
        txtClanName.Text = player.@public.clanName;
        // The cast avoids whole-number division: 50 of 200 gives 0.25, not 0. A maximum of zero or
        // less leaves the bar empty.
        sliderExp.Value = player.@private.maxEXP > 0 ? player.@private.exp / (float)player.@private.maxEXP : 0;
        premiumLevel.Sprite = GlobalData.Get().GetPremiumSmallIcon(player.premiumLevel);
    }
}
