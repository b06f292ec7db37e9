using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Tells guests of a room what they wait for: so many seconds, or its host.</summary>
[Rectangle]
public sealed class Panel_Waiting : Component
{
    public Text txtWaiting = null!;

    protected override void OnUpdate()
    {
        if (Room.Get() is { } room)
            txtWaiting.Text = TextOf(room);
    }

    internal static string TextOf(Room room) =>
        room.timer > 0
            ? LocalizerUtility.L("Match_StartsIn", (int)MathF.Ceiling(room.timer))
            : LocalizerUtility.L("Match_WaitsForHost", room.GetTPlayerByID(room.troom.masterPlayerID)?.@public?.name ?? "");
}
