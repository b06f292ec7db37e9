/*
 * Checks how GameObjectManager lends out copies of a template and takes them back, and how
 * ObjectPoolManager caches templates by path. Employ hands out a copy and Hide parks it for the
 * next caller. The nested Card notes each Initialize and Release, which shows what a copy went
 * through.
 */
using Hubbub.Engine.Objects;

namespace Hubbub.Game.Tests.Core;

public sealed class PoolTests : IDisposable
{
    private readonly GameWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Fact]
    public void CopiesAreKeptApartByTemplateNotByName()
    {
        // Both templates bear the same name, so only their identity can keep the copies apart.
        var (red, blue) = (Template("card"), Template("card"));
        var card = Employ(red);
        card.GameObject.Name = "renamed";
        card.Hide();

        Assert.NotSame(card, Employ(blue));
        Assert.Same(card, Employ(red));
        // The notes survive because it is the same object: Employ initializes, Hide releases, and
        // the second Employ initializes again.
        Assert.Equal(["initialize", "release", "initialize"], card.Notes);
    }

    [Fact]
    public void ACopyThatDiedWhileItWasParkedIsReplaced()
    {
        var template = Template("card");
        var card = Employ(template);
        card.Hide();
        // The pool still knows this copy, so Employ has to notice that it is dead and make
        // another.
        card.GameObject.DestroyNow();
        Assert.True(Employ(template).IsAlive);
    }

    [Fact]
    public void ReservedCopiesWaitUnseenAndUninitialised()
    {
        var template = Template("card");
        // This is how many copies Reserve makes; they wait as children of the manager.
        template.GetComponent<Card>()!.reserveLabor = 2;
        GameObjectManager.Instance.Reserve(template);
        Assert.Equal(2, GameObjectManager.Instance.Transform.Children.Count(child => child.GameObject.IsAlive));
        // A single note means that reserving did not initialize the copy; only Employ did.
        Assert.Equal(["initialize"], Employ(template).Notes);

        GameObjectManager.Instance.Bankrupt();
        Assert.Equal(0, GameObjectManager.Instance.Transform.Children.Count(child => child.GameObject.IsAlive));
    }

    [Fact]
    public void TemplatesAreCachedByPathWhateverItsCase()
    {
        Assert.NotNull(ObjectPoolManager.Load("prefabs/commons/itemui.prefab"));
        Assert.Null(ObjectPoolManager.Load("Prefabs/Commons/Nothing"));
        Assert.False(ObjectPoolManager.OnRemove("Prefabs/Commons/Nothing"));

        _world.Scene.Run(ObjectPoolManager.CoLoadAllReasource("Prefabs/Commons"));
        // OnRemove is true only if there was an entry to drop, so it serves here as the probe for
        // the cache.
        _world.Host.StepUntil(() => ObjectPoolManager.OnRemove("prefabs/commons/itemui"), "the folder was cached");
    }

    private GameObject Template(string name)
    {
        var template = GameObject.CreateRectangle(name, _world.Scene.Transform);
        template.AddComponent<Card>();
        return template;
    }

    private Card Employ(GameObject template) => GameObjectManager.Instance.Employ(template, _world.Scene.Transform)!.GetComponent<Card>()!;

    private sealed class Card : GameObjectPool
    {
        public List<string> Notes { get; } = [];

        public override void Initialize() => Notes.Add("initialize");

        public override void Release() => Notes.Add("release");
    }
}
