using System.Numerics;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Tests.Core;

public sealed class WidgetTests : IDisposable
{
    private readonly GameWorld _world = new();
    private TestHost Test => _world.Host;

    public void Dispose() => _world.Dispose();

    [Fact]
    public void ACountdownSaysNothingOnceItsMomentHasPassed()
    {
        var label = GameObject.CreateRectangle("label").AddComponent<Text>();
        var time = label.GameObject.AddComponent<TextTimeLeft>();
        time.targetTimeAt = WorldClient.Get().serverTime + 1.5;
        Test.Step();
        Assert.Equal("00:01 left", label.Text);
        Test.StepSeconds(1.8f); // until a full second has passed it is over by less than one
        Assert.Equal("00:00 left", label.Text);
        Test.StepSeconds(1);
        Assert.Equal("", label.Text);
    }

    [Fact]
    public void AnArrowTurnsAtOnceAndBack()
    {
        var arrow = GameObject.CreateRectangle("arrow").AddComponent<RotationUI>();
        arrow.RotationTarget();
        Assert.Equal(-1, Vector3.Transform(Vector3.UnitX, arrow.Transform.Rotation).Y, 0.001f);
        Test.Step();
        arrow.RotationTarget();
        Assert.Equal(Quaternion.Identity, arrow.Transform.Rotation);
    }

    [Fact]
    public void SharedPicturesAreFoundByTheirNumbers()
    {
        var data = GlobalData.Get();
        Assert.Equal(data.spriteModeKeys.Count, data.spriteModeValues.Count);
        Assert.Equal(GlobalData.GetGradeFrame(2)!.Value.Edge, data.colorGrades[2]);
        Assert.NotNull(data.GetPremiumSmallIcon(4));
        Assert.Null(data.GetPremiumSmallIcon(-1));
        Assert.NotNull(TextureManager.Get().spriteDefault);
    }

    [Fact]
    public void ASpinnerStopsWithTheChosenCellInTheMiddle()
    {
        var strip = GameObject.CreateRectangle("strip", _world.Scene.UIRoot);
        strip.SetActive(false);
        strip.Rectangle!.Size = new Vector2(500, 100);
        var spinner = strip.AddComponent<HorizontalSpinner>();
        (spinner.speed, spinner.prefab) = (2000, GameObject.CreateRectangle("cell", strip.Transform));
        strip.SetActive(true);

        var stops = 0;
        spinner.Spin(1, () => stops++); // nothing to spin
        Assert.Equal((1, false), (stops, spinner.spinning));
        spinner.Init(4, (index, cell) => cell.Name = $"{index}");
        foreach (var target in new[] { 2, 1 })
        {
            spinner.Spin(target, () => stops++);
            spinner.Spin(3, () => stops += 100); // too late
            Test.StepUntil(() => !spinner.spinning, "it stopped");
            var middle = strip.Rectangle.ToScreen(strip.Rectangle.Rect.Center);
            var shown = strip.Transform.Children.Where(cell =>
                ((RectTransform)cell).ContainsScreenPoint(middle) && cell.GameObject.ActiveSelf
            );
            Assert.Equal($"{target}", Assert.Single(shown).GameObject.Name);
        }
        Assert.Equal(3, stops);
    }
}
