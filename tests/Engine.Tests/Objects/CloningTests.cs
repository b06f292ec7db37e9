/*
 * Checks what cloning an object copies, redirects or leaves behind. A component with references, a
 * list of data, a signal and runtime state is cloned, and the copy is compared with its source; a
 * second test looks at the active flag and the placement under a new parent.
 */
using System.Numerics;
using Hubbub.Engine.Objects;

namespace Hubbub.Engine.Tests.Objects;

public sealed class CloningTests : IDisposable
{
    private readonly TestHost _host = new();

    public void Dispose() => _host.Dispose();

    [Fact]
    public void ACopyPointsIntoItselfAndForgetsWhatCodeAdded()
    {
        var outside = new GameObject("outside");
        var original = new GameObject("row").AddComponent<Row>();
        var label = new GameObject("label").AddComponent<Row>();
        label.Transform.SetParent(original.Transform);
        original.label = label;
        // One part inside the cloned tree, one outside and a null: the first must be redirected to
        // the copy's own child, the others kept as they are.
        original.parts = [label.GameObject, outside, null];
        original.sections = [new Section { Template = label.GameObject, Height = 40 }];
        // The handler holds on to the original, so if signals were copied, a click on the copy
        // would count there.
        original.Clicked.Add(() => original.Clicks++);
        original.SetSecret(7);

        var copy = original.Clone();
        Assert.Equal("row(Clone)", copy.Name);
        var copiedLabel = copy.Transform.Children[0].GameObject;
        Assert.Same(copiedLabel.GetComponent<Row>(), copy.label);
        Assert.Equal([copiedLabel, outside, null], copy.parts);
        Assert.Equal((copiedLabel, 40f), (copy.sections[0].Template, copy.sections[0].Height));
        Assert.NotSame(original.sections[0], copy.sections[0]);
        Assert.Equal(0, copy.Secret);
        // OnCreate runs after the fields are filled. The original was created with no parts and
        // says "created bare", so a copied State would show here.
        Assert.Equal("created with its parts", copy.State);

        copy.Clicked.Invoke();
        Assert.Equal(0, original.Clicks);
    }

    [Fact]
    public void ACopyKeepsTheActiveFlagAndTheLocalPlaceUnlessTold()
    {
        var template = new GameObject("template");
        template.Transform.LocalPosition = new Vector3(1, 2, 3);
        template.SetActive(false);
        var parent = new GameObject("parent");
        parent.Transform.Position = new Vector3(10, 0, 0);

        Assert.False(template.Clone(parent.Transform).ActiveSelf);
        var shown = template.Clone(parent.Transform, active: true);
        Assert.True(shown.ActiveInHierarchy);
        // The local position is kept under the new parent: 10 + 1 = 11 along X.
        Assert.Equal(new Vector3(11, 2, 3), shown.Transform.Position);
    }

    private sealed class Row : Component
    {
        public Row? label;
        public GameObject?[] parts = [];
        public List<Section> sections = [];
        public Signal Clicked { get; } = new();

        [RuntimeState]
        public int Clicks;

        [RuntimeState]
        public string State = "";
        /// <summary>
        /// Not carried over, having a private setter, whereas the publicly settable Height of a
        /// section is.
        /// </summary>
        public int Secret { get; private set; }

        public void SetSecret(int value) => Secret = value;

        protected override void OnCreate() => State = parts.Length == 0 ? "created bare" : "created with its parts";
    }

    /// <summary>
    /// Marked data is copied as a new object, with its references redirected like those of a
    /// component.
    /// </summary>
    [TemplateData]
    private sealed class Section
    {
        public GameObject? Template { get; set; }
        public float Height { get; set; }
    }
}
