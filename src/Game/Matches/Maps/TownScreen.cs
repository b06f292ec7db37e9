namespace Hubbub.Game.Matches;

/// <summary>A television that only stands there while the map is the town. Each player turns it on for himself.</summary>
public sealed class TownScreen : Component
{
    /// <summary>What is on.</summary>
    public GameObject programme = null!;

    protected override void OnStart() => GameObject.SetActive(Scene_Game.Get()?.room.mode == RoomMode.TOWN);

    protected override void OnUpdate() => programme.SetActive(GameManager.Get().bTownTv);
}
