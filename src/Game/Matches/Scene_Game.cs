using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// Where a room is played. Its map is a scene of its own, which comes and goes beside this one; here are the units in it, the camera that
/// follows the player, and everything that he sees and presses over the world.
/// </summary>
public sealed partial class Scene_Game : Scene_Base, IMatchScene
{
    /// <summary>Popups go here, above the controls, and those of the system above them.</summary>
    public RectTransform popupLayer = null!,
        systemLayer = null!;

    private Room? _room;

    /// <summary>None while another scene runs.</summary>
    public static Scene_Game? Get() => GameManager.Get().scene.OrNull() as Scene_Game;

    IMatchRoom IMatchScene.room => room;

    /// <summary>The player's room. It stays here when he has left it, until the next scene comes.</summary>
    public Room room => _room ??= Room.Get() ?? throw new InvalidOperationException("A match needs a room.");

    protected override bool isMatch => true;

    protected override void OnCreate()
    {
        (PopupRoot, SystemRoot) = (popupLayer, systemLayer);
        base.OnCreate();
        Units.Match.Scene = this;
    }

    protected override void OnStart()
    {
        if (Room.Get() == null || !WorldClient.Get().connected)
        {
            GoScene(Scenes.Login);
            return;
        }
        WorldClient.Get().unitMoveListener += HandleUnitMove;
        EdgeClient.Get().unitMoveListener += HandleUnitMove;
        GameManager.Get().StopMusic(fadeOut: 0);
        Cover();
        PrepareStart();
        base.OnStart(); // the packets that were held since the join: among them is the field
        Run(WaitForField());
        SetKeySettings();
        GameManager.Get().DispatchEvent(GameEventType.GAME_INITIALIZED);
    }

    protected override void OnUpdate()
    {
        if (Room.Get() != _room || _room == null)
            return;
        DpadController.UpdateAll();
        room.Update(Time.Delta);
        RefreshTimer();
    }

    protected override void OnReturnPressed()
    {
        if (Room.Get() == _room && _room != null)
            panelMacros.Begin();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        WorldClient.Get().unitMoveListener -= HandleUnitMove;
        EdgeClient.Get().unitMoveListener -= HandleUnitMove;
    }

    public override bool OnBackPressed()
    {
        if (!base.OnBackPressed())
            OnLeaveRoom_Check();
        return true;
    }

    private void SetKeySettings()
    {
        foreach (var control in btCustomKeys)
            control.SetKeySetting();
    }
}
