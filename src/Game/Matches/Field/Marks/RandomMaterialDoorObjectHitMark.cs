/*
 * Gives each of several doors its own field variables and a colour that follows one of them.
 * OnCreate shifts all three IDs by the same number, before the base's OnStart copies two of them
 * into its leaf. RefreshMesh picks the colour by the value of the third.
 */
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Matches;

/// <summary>One of several doors that look alike. Which of them is which changes with every match; a colour tells it.</summary>
public sealed class RandomMaterialDoorObjectHitMark : DoorObjectHitMark
{
    private static readonly HostLocal<SharedNumbers> Used = new(() => new SharedNumbers());

    public int materialFieldVarID = -1;
    public int groupID;
    public int fieldVarIDRange = -1;
    public List<Color> materials = [];

    /// <summary>
    /// Starts at -1 so that a first value of 0 still counts as a change and gets its colour.
    /// </summary>
    private long _oldValue = -1;

    public static SharedNumbers UsedFieldVarID => Used.Value;

    public override void HandleEvent(GameEvent e)
    {
        // Outside a running match the base gets no events either, so the leaf does not follow
        // them.
        if (Room.Get()?.isPlaying != true)
            return;
        base.HandleEvent(e);
        if (e.Concerns(materialFieldVarID))
            RefreshMesh();
    }

    protected override void OnCreate()
    {
        if (UsedFieldVarID.Take(groupID, fieldVarIDRange) is not { } number)
            return;
        openFieldVarID += number;
        lockedFieldVarID += number;
        materialFieldVarID += number;
    }

    protected override void OnStart()
    {
        base.OnStart();
        RefreshMesh();
    }

    public void RefreshMesh()
    {
        var value = Scene_Game.Get()?.GetFieldVar(materialFieldVarID) ?? 0;
        if (value == _oldValue || Room.Get()?.isPlaying != true)
            return;
        _oldValue = value;
        GetComponent<BlockModel>()?.Choose(materials, value);
    }
}
