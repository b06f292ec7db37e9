using Hubbub.Engine.Templates;

namespace Hubbub.Game.Matches;

/// <summary>For a player with keys and mouse: the point that he looks at, and a ring under whomever his next blow hits.</summary>
[Rectangle]
public sealed class AimMark : Component
{
    private const float RingHeight = 0.06f;

    public GameObject point = null!;
    public Template? ring;

    private GameObject? _ring;

    protected override void OnLateUpdate()
    {
        var me = MyPlayerUnit.Get();
        var isFighting =
            Scene_Game.Get() is { cameraType: CameraType.THIRD_PERSON, room: { isPVEMode: false, isBuilding: false, isJumpMode: false } };
        point.SetActive(isFighting && Host.Current.Input.IsPointerCaught && me is { tunit.dead: false });

        var aimed = me?.aimedUnit.OrNull();
        if (aimed != null)
        {
            _ring ??= ring!.Create();
            _ring.Transform.Position = aimed.position + Vector3.UnitY * RingHeight;
        }
        _ring?.SetActive(aimed != null);
    }

    protected override void OnDisable() => _ring?.SetActive(false);
}
