using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Units;

/// <summary>A number that flies up from a blow.</summary>
public sealed class DamageLabel : GameObjectPool
{
    private const float Seconds = 0.6f,
        RiseSeconds = 0.3f,
        PopSeconds = 0.16f,
        Rise = 0.6f,
        Width = 0.6f;

    public WorldLabel label = null!;
    public Panel plate = null!;
    public Text number = null!;
    public float size = 44;
    public float criticalSize = 60;

    public override void Initialize() { }

    public override void Release() { }

    /// <param name="start">From the unit's feet.</param>
    public void Show(string text, Color color, bool isCritical, Vector3 start)
    {
        (number.Text, number.Color, number.TextSize) = (text, color, isCritical ? criticalSize : size);
        plate.Transform.TweenScale(Vector3.One, PopSeconds).From(new Vector3(0.3f)).Ease(Ease.BackOut, isCritical ? 3 : 1.6f);
        start.X += (Random.Shared.NextSingle() - 0.5f) * Width;
        Tween
            .Start(label, static l => l.Offset, static (l, value) => l.Offset = value, start + Vector3.UnitY * Rise, RiseSeconds)
            .From(start);
        Utility.DestroyPool(GameObject, Seconds);
    }
}
