/*
 * Checks that flying rewards call back once for each object that arrives, and that none stays
 * behind under the manager. MakeManager builds a coin to copy and a counter to fly to, and the
 * tests then let the host's time run.
 */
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
        var manager = MakeManager();
        var (arrived, others) = (0, 0);
        manager.StartBezier(0, 20, speed: 0.5f, callback: () => arrived++);
        manager.StartBezier(0, 3, speed: 0.5f, callback: () => others++);
        _world.Host.StepSeconds(1.4f);
        // Twenty objects that leave 0.05 s apart need 19 × 0.05 = 0.95 s to start, so at 1.4 s at
        // least one is still flying.
        Assert.InRange(arrived, 15, 19); // the last one left after 0.95 s
        _world.Host.StepSeconds(0.5f);
        Assert.Equal((20, 3, 0), (arrived, others, manager.Transform.Children.Count));
    }

    [Fact]
    public void WhatIsHiddenOnItsWayHasArrived()
    {
        var manager = MakeManager();
        var arrived = 0;
        manager.StartBezier(0, 20, speed: 0.5f, callback: () => arrived++);
        _world.Host.StepSeconds(0.7f);
        // At this moment some have not even started. They count as arrived as well, which makes
        // 20.
        manager.SetActive(false);
        manager.SetActive(true);
        _world.Host.Step();
        Assert.Equal((20, 0), (arrived, manager.Transform.Children.Count));
    }

    private Bezier_Manager MakeManager()
    {
        // Both hang from the scene, so the manager's children are the flying objects alone.
        var (coin, counter) = (Make("coin"), Make("counter"));
        counter.Transform.LocalPosition = new Vector3(300, 200, 0);
        var manager = Make("manager").AddComponent<Bezier_Manager>();
        (manager.Pre_List, manager.trans_list) = ([coin.AddComponent<BezierCruve>()], [counter.Transform]);
        coin.SetActive(false);
        return manager;
    }

    private GameObject Make(string name) => GameObject.CreateRectangle(name, _world.Scene.Transform);
}
