namespace Hubbub.Game.Matches;

/// <summary>Beside the list of keys: where the camera looks down on a kitchen, it leaves out those that do nothing there.</summary>
public sealed class MatchKeys : Component
{
    public GameObject[] idleInKitchens = [];

    protected override void OnEnable()
    {
        foreach (var line in idleInKitchens)
            line.SetActive(Room.Get()?.isPVEMode != true);
    }
}
