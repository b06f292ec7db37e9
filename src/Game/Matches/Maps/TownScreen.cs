namespace Hubbub.Game.Matches;

/// <summary>A television that only stands there while the map is the town. Each player turns it on alone.</summary>
public sealed class TownScreen : Component
{
    /// <summary>What is on.</summary>
    public GameObject programme = null!;

    /// <summary>Shows while it is off.</summary>
    public GameObject offer = null!;

    public void SetPlaying(bool isPlaying)
    {
        programme.SetActive(isPlaying);
        offer.SetActive(!isPlaying);
    }

    protected override void OnStart() => GameObject.SetActive(Room.Get()?.mode == RoomMode.TOWN);
}
