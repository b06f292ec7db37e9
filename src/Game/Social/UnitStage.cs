using Hubbub.Engine.Rendering;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>Shows a player inside a menu: the figure has a stage of its own, far from everything, and turns towards the viewer.</summary>
public sealed class UnitStage : Component
{
    private const float TurnSeconds = 0.3f,
        FromBehind = 300;

    public Camera view = null!;
    public Transform place = null!;

    private UnitSkin? _skin;
    private RawImage? _picture;
    private Vector3 _usualPlaceOfView;
    private float _usualAngle;

    /// <summary>The model on the stage; none while it is empty.</summary>
    public UnitSkin? Skin => _skin.OrNull();

    /// <param name="picture">Gets what the stage's camera sees.</param>
    public void ShowIn(RawImage picture)
    {
        _picture = picture;
        picture.GameObject.Rectangle!.LayoutNow();
        Fit(picture);
    }

    /// <summary>Brings somebody on; an avatar that is no unit leaves the stage empty.</summary>
    public void Bring(TItem? avatar, TUnitClothes? clothes) => Bring(avatar?.GetData()?.unit, avatar?.GetData(), clothes);

    public void Bring(ResourceUnit? unit, ResourceItem? costume, TUnitClothes? clothes)
    {
        _skin.OrNull()?.GameObject.Destroy();
        _skin = unit?.SpawnSkin(place);
        _skin?.Wear(unit!.ContainsTag(Tag.ZOMBIE) ? null : clothes, costume, unit);
        place.LocalEuler = new Vector3(0, FromBehind, 0);
        place.TweenLocalRotation(Vector3.Zero, TurnSeconds);
        MakeRoomForHat();
    }

    /// <summary>Widens the view at its upper edge, also when somebody else has dressed the model.</summary>
    public void MakeRoomForHat()
    {
        var more = Skin?.RoomForHat ?? 0;
        var distance = _usualPlaceOfView.Z;
        var slope = MathF.Tan(_usualAngle * MathF.PI / 360) + more / 2 / distance;
        view.FieldOfView = MathF.Atan(slope) * 360 / MathF.PI;
        view.Transform.LocalPosition = _usualPlaceOfView + Vector3.UnitY * more / 2;
    }

    protected override void OnCreate()
    {
        _usualPlaceOfView = view.Transform.LocalPosition;
        _usualAngle = view.FieldOfView;
    }

    // The frame gets another shape when the window turns
    protected override void OnLateUpdate()
    {
        if (_picture.OrNull() is { IsActiveAndEnabled: true } picture)
            Fit(picture);
    }

    private void Fit(RawImage picture)
    {
        var frame = picture.GameObject.Rectangle!;
        var (width, height) = ((int)frame.Width, (int)frame.Height);
        if (view.Target?.Width != width || view.Target.Height != height)
            view.Target = new RenderTexture(width, height);
        picture.Texture = view.Target;
    }
}
