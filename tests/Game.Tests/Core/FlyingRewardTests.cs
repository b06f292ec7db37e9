using System.Numerics;
using Hubbub.Engine.Objects;

namespace Hubbub.Game.Tests.Core;

public sealed class FlyingRewardTests : IDisposable
{
    private readonly GameWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Fact]
    public void EachOfThemArrivesAtItsCounterAndIsGone()
    {
        var (coin, counter) = (Make("coin"), Make("counter"));
        counter.Transform.LocalPosition = new Vector3(300, 200, 0);
        var manager = Make("manager").AddComponent<Bezier_Manager>();
        (manager.Pre_List, manager.trans_list) = ([coin.AddComponent<BezierCruve>()], [counter.Transform]);
        coin.SetActive(false);

        var (arrived, others) = (0, 0);
        manager.StartBezier(0, 20, speed: 0.5f, callback: () => arrived++);
        manager.StartBezier(0, 3, speed: 0.5f, callback: () => others++);
        _world.Host.StepSeconds(1.4f);
        Assert.InRange(arrived, 15, 19); // the last one left after 0.95 s
        _world.Host.StepSeconds(0.5f);
        Assert.Equal((20, 3, 0), (arrived, others, manager.Transform.Children.Count));
    }

    private GameObject Make(string name) => GameObject.CreateRectangle(name, _world.Scene.Transform);
}
