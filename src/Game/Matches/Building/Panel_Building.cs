using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>What lies over the world while its players build it.</summary>
[Rectangle]
public sealed class Panel_Building : Component
{
    public DpadController btBuild = null!;
    public DpadController btBuildRange = null!;
    public Icon imgBuildRange = null!;

    /// <summary>Shows only while nobody tries the map out.</summary>
    public GameObject tools = null!;

    /// <summary>Shown while the player has a piece of furniture in hand.</summary>
    public GameObject furnitureHint = null!;

    public Panel_Tiles panelTiles = null!;
    public Button btnStartTest = null!;

    // What the range button says: a corner is marked, it does nothing with this tile, or it waits
    public Color started,
        useless,
        ready;

    public void Refresh(Room room)
    {
        var isWorkshop = room is { mode: RoomMode.CUSTOM, troom.playMode: false };
        GameObject.SetActive(isWorkshop);
        if (!isWorkshop)
            return;
        tools.SetActive(room.isBuilding);
        btnStartTest.SetActive(GameManager.Get().GetPopup<Popup_CustomMode_Tiles>() == null);
        btnStartTest.Label = LocalizerUtility.L(room.isPlaying ? "ExitTest" : "StartTest");
        panelTiles.Refresh();
        RefreshBuildRange();
    }

    /// <summary>Lets everybody in the room play on what stands, and ends that again.</summary>
    public void OnStartTest() => Scene_Game.Get()?.StartGame();

    public void OnFurniture()
    {
        GameManager.Get().Play_Open();
        GameManager.Get().ShowPopup<Popup_Furniture>();
    }

    public void PutFurnitureAway() => MyBuilder.singleton?.SetEnabled(false);

    protected override void OnUpdate() => furnitureHint.SetActive(MyBuilder.IsPlacing);

    public void RefreshBuildRange()
    {
        if (Builder.rangeFrom != null)
            imgBuildRange.Color = started;
        else
            imgBuildRange.Color = Builder.selectedResTile is { HasTemplate: true } ? useless : ready;
    }
}
