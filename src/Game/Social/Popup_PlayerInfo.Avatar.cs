/*
 * Refresh on the profile tab calls ShowAvatar, which creates the stage at first use, reuses it
 * afterwards and puts the human or zombie avatar on it. The stage is an object of its own, so the
 * popup must look after it: OnUpdate switches it on or off, Release switches it off and OnDestroy
 * destroys it.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

// The shown player's avatar, on a stage outside the interface.
public sealed partial class Popup_PlayerInfo
{
    /// <summary>A <see cref="UnitStage"/>.</summary>
    public Template stage = null!;

    /// <summary>Shows what the stage's camera sees.</summary>
    public RawImage imgUnit = null!;

    public Button btUnit = null!;

    private UnitStage? panelUnitContainer;
    private bool isZombieAvatar;

    public void OnClickToChangeUnit()
    {
        Play_Sub();
        // Only the flag changes here. Refresh draws the other form through ShowAvatar, once a
        // profile has come and while its tab is selected.
        isZombieAvatar = !isZombieAvatar;
        Refresh();
    }

    // All stages stand in the same place, so only the newest profile may use its own
    protected override void OnUpdate() =>
        panelUnitContainer?.GameObject.SetActive(GameManager.Get().GetPopupNew<Popup_PlayerInfo>() == this);

    protected override void OnDestroy()
    {
        base.OnDestroy();
        panelUnitContainer.OrNull()?.GameObject.Destroy();
    }

    private void ShowAvatar(TPlayer player)
    {
        panelUnitContainer ??= stage.Create<UnitStage>();
        panelUnitContainer.GameObject.SetActive(true);
        imgUnit.SetActive(true);
        panelUnitContainer.ShowIn(imgUnit);
        // The skin is read after the avatar was brought. Without a skin there is nothing to dress,
        // and the accessories are left out.
        panelUnitContainer.Bring(isZombieAvatar ? player.@public?.zombieAvatar : player.@public?.avatar, clothes: null);
        if (panelUnitContainer.Skin is { } skin)
            Dress(skin, player.clothes);
        panelUnitContainer.MakeRoomForHat();
        // The button offers the other form, so it shows a person while the zombie is on the stage.
        btUnit.Icon = isZombieAvatar ? "person" : "zombie";
        btUnit.Label = LocalizerUtility.L(isZombieAvatar ? "Popup_PlayerInfo_ShowHuman" : "Popup_PlayerInfo_ShowZombie");
    }

    /// <summary>
    /// A skin for hat, face or back goes before the item itself: with both hatSkin and hat set,
    /// hatSkin is shown. Without clothes all four places are given null.
    /// </summary>
    private static void Dress(UnitSkin skin, TUnitClothes? clothes)
    {
        skin.SetAccessory(skin.hatTarget, ResourceItem.Type.HAT, clothes?.hatSkin ?? clothes?.hat);
        skin.SetAccessory(skin.faceTarget, ResourceItem.Type.FACE, clothes?.faceSkin ?? clothes?.face);
        skin.SetAccessory(skin.backTarget, ResourceItem.Type.BACK, clothes?.backSkin ?? clothes?.back);
        skin.SetAccessory(skin.trailTarget, ResourceItem.Type.TRAIL, clothes?.trail);
    }
}
