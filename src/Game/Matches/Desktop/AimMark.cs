using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Matches;

/// <summary>For a player with keys and mouse: the point in the middle of the view, and a ring under the target of the next blow.</summary>
[Rectangle]
public sealed class AimMark : Component
{
    public GameObject point = null!;
    public Template? ring;

    private GameObject? _ring;

    protected override void OnLateUpdate()
    {
        var me = MyPlayerUnit.Get();
        point.SetActive(me is { tunit.dead: false } && Host.Current.Input.IsPointerCaught && IsFightFromBehind);
        PlacePoint(me?.aimedPoint);

        var aimed = me?.aimedUnit.OrNull();
        if (aimed != null)
        {
            _ring = _ring.OrNull() ?? ring!.Create();
            _ring.Transform.Position = aimed.position + Vector3.UnitY * Ground.HeightOfMarks;
        }
        _ring.OrNull()?.SetActive(aimed != null);
    }

    protected override void OnDisable() => _ring.OrNull()?.SetActive(false);

    /// <summary>The eyes' own view has a crosshair. At the clan's house there is a target to hit.</summary>
    private static bool IsFightFromBehind =>
        Scene_Game.Get() is { cameraType: CameraType.THIRD_PERSON, room: { isPVEMode: false, isBuilding: false, isJumpMode: false } room }
        && (room.isPlaying || room.mode == RoomMode.CLAN_HOME);

    /// <summary>In the middle, or where a throw comes down.</summary>
    private void PlacePoint(Vector3? landing)
    {
        point.Rectangle!.AnchoredPosition = default;
        if (landing is { } place && Scene_Game.Get()?.camera.OrNull()?.WorldToScreen(place) is { Z: > 0 } seen)
            point.Transform.Position = seen with { Z = 0 };
    }
}
