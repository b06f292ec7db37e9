using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Units;

/// <summary>A number that flies up from a blow.</summary>
public sealed class DamageLabel : GameObjectPool
{
    private const float RiseSeconds = 0.3f;
    private const float PopSeconds = 0.16f;
    private const float HighestRise = 0.8f;
    private const float WidthOfScatter = 0.6f;
    private const float HalfLight = 0.5f;

    /// <summary>Up to this distance a label of scale 1 keeps its size.</summary>
    private const float FullSizeWithin = 9;

    public WorldLabel label = null!;
    public Panel plate = null!;
    public Text number = null!;

    /// <summary>What can be read on it: light numbers on the dark one, and the other way round.</summary>
    public Color darkPlate,
        lightPlate;

    public float size = 44;
    public float criticalSize = 60;

    public override void Initialize() { }

    public override void Release() { }

    /// <summary>A newer one comes in its place.</summary>
    public void GiveWay() => plate.SetActive(false);

    /// <param name="start">From the unit's feet.</param>
    /// <param name="scale">For a camera that is far away.</param>
    public void Show(string text, Color color, bool isCritical, Vector3 start, float scale)
    {
        plate.SetActive(true);
        number.Text = text;
        number.Color = color;
        plate.Color = color.G > HalfLight ? darkPlate : lightPlate;
        number.TextSize = isCritical ? criticalSize : size;
        label.FullSizeWithin = FullSizeWithin * scale;
        plate.Transform.TweenScale(Vector3.One, PopSeconds).From(new Vector3(0.3f)).Ease(Ease.BackOut, isCritical ? 3 : 1.6f);
        start.X += (Host.Current.Random.NextSingle() - 0.5f) * WidthOfScatter;
        var end = start + Vector3.UnitY * (HighestRise * Host.Current.Random.NextSingle());
        Tween.Start(label, static l => l.Offset, static (l, value) => l.Offset = value, end, RiseSeconds).From(start);
    }
}
