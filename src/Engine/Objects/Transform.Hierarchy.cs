namespace Hubbub.Engine.Objects;

// Parents, ordered children, and moving between them.
public partial class Transform
{
    private readonly List<Transform> _children = [];

    public Transform? Parent { get; private set; }

    /// <summary>In drawing and layout order. Objects destroyed in this frame are still among them.</summary>
    public IReadOnlyList<Transform> Children => _children;

    /// <summary>The place among its brothers and sisters, or among the scene's root objects.</summary>
    public int SiblingIndex
    {
        get => Parent == null ? GameObject.Scene.IndexOf(GameObject) : Parent._children.IndexOf(this);
        set
        {
            if (Parent == null)
                GameObject.Scene.MoveRoot(GameObject, value);
            else
            {
                Parent._children.Remove(this);
                Parent._children.Insert(Math.Clamp(value, 0, Parent._children.Count), this);
                OnOrderChanged();
                Parent.OnChildrenChanged();
            }
        }
    }

    public void SetAsFirstSibling() => SiblingIndex = 0;

    public void SetAsLastSibling() => SiblingIndex = int.MaxValue;

    /// <summary>
    /// Moves the object below <paramref name="parent"/>, or to the root of its scene, as the last child. It either stays where it is
    /// in the world or keeps its local values.
    /// </summary>
    public void SetParent(Transform? parent, bool keepWorldPlacement = true)
    {
        Host.Current.AssertOwner();
        if (parent == Parent)
            return;
        for (var above = parent; above != null; above = above.Parent)
            if (above == this)
                throw new InvalidOperationException($"{GameObject} cannot move below itself.");

        var (position, rotation, scale) = keepWorldPlacement ? (Position, Rotation, LossyScale) : default;

        Unlink();
        if (parent == null)
            GameObject.Scene.AddRoot(GameObject);
        else
        {
            LinkTo(parent);
            MoveToScene(parent.GameObject.Scene);
        }

        if (keepWorldPlacement)
        {
            var above = parent?.LossyScale ?? Vector3.One;
            LocalScale = new Vector3(Ratio(scale.X, above.X), Ratio(scale.Y, above.Y), Ratio(scale.Z, above.Z));
            Rotation = rotation;
            Position = position;
        }
        _stale = false;
        Invalidate();
        OnParentChanged();
        parent?.OnChildrenChanged();
        GameObject.RefreshActive();

        static float Ratio(float value, float by) => by == 0 ? value : value / by;
    }

    /// <summary>A child was added, removed, shown, hidden or moved to another place.</summary>
    protected internal virtual void OnChildrenChanged() { }

    protected virtual void OnParentChanged() { }

    /// <summary>It has another place among its brothers and sisters.</summary>
    protected virtual void OnOrderChanged() { }

    internal void Detach()
    {
        var parent = Parent;
        Unlink();
        parent?.OnChildrenChanged();
    }

    internal void LinkTo(Transform parent)
    {
        Parent = parent;
        parent._children.Add(this);
    }

    private void Unlink()
    {
        if (Parent == null)
            GameObject.Scene.RemoveRoot(GameObject);
        else
            Parent._children.Remove(this);
        Parent = null;
    }

    internal void MoveToScene(Scene scene)
    {
        if (GameObject.Scene == scene)
            return;
        GameObject.Scene = scene;
        foreach (var child in _children)
            child.MoveToScene(scene);
    }
}
