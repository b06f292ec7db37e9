using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>
/// The last look at a unit is a clear one: what a match has put up before it, such as a fire or a gate, is not drawn either, nor leaves.
/// </summary>
internal sealed class LastViewCover(Transform camera, FadingThings things)
{
    /// <summary>Without a body that a query finds.</summary>
    private List<BlockModel>? _loose;

    public void Clear() => _loose = null;

    /// <param name="body">What of the unit should be seen.</param>
    public void Hide(Vector3 place, ReadOnlySpan<Vector3> body)
    {
        foreach (var model in FadingThings.FindAmongUnits(place, float.PositiveInfinity))
            if (
                Vector3.Dot(FadingThings.WayToMiddle(model, place), camera.Forward)
                < Math.Max(model.Bounds.Extents.X, model.Bounds.Extents.Z)
            )
                things.HideWhole(model, isAroundEye: false);
        HideLooseBefore(body);
    }

    /// <summary>Such as a hedge that the unit has hidden in.</summary>
    private void HideLooseBefore(ReadOnlySpan<Vector3> body)
    {
        _loose ??=
        [
            .. camera.GameObject.Scene.Roots.SelectMany(static root => root.GetComponentsInChildren<BlockModel>(true)).Where(IsLoose),
        ];
        var (eye, aside) = (camera.Position, camera.Right * FadingThings.HalfWidthOfSight);
        ReadOnlySpan<Vector3> points = [.. body, body[0] - aside, body[0] + aside];
        foreach (var model in _loose)
            if (model.IsAlive && model.GameObject.ActiveInHierarchy)
                foreach (var point in points)
                    if (model.Bounds.IsOnWay(model.Transform.InverseTransformPoint(eye), model.Transform.InverseTransformPoint(point)))
                    {
                        things.HideWhole(model, isAroundEye: false);
                        break;
                    }

        static bool IsLoose(BlockModel model) =>
            model.GetComponent<Collider>() is not { Enabled: true }
            && model.GetComponent<ModelFoot>() == null
            && model.GetComponentInParent<MovableUnit>() == null
            && Math.Max(model.Bounds.Size.X, model.Bounds.Size.Z) < House.LeastLength;
    }
}
