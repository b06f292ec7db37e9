namespace Hubbub.Game.Matches;

/// <summary>Who speaks in a match stands below its buttons. Beside the result there are none, but figures below.</summary>
public sealed class BriefingPlace : Component
{
    public Transform duringMatch = null!,
        besideResult = null!;

    protected override void OnUpdate()
    {
        var place = Popup_GameResult.Open == null ? duringMatch : besideResult;
        if (Transform.Parent != place)
            Transform.SetParent(place, keepWorldPlacement: false);
    }
}
