namespace Hubbub.Engine.Objects;

/// <summary>A place in the world and in the hierarchy. World values are worked out when asked for and kept until something moves.</summary>
public partial class Transform : Component
{
    private Vector3 _localPosition;
    private Quaternion _localRotation = Quaternion.Identity;
    private Vector3 _localScale = Vector3.One;
    private Matrix4x4 _toWorld;
    private bool _stale = true;

    /// <summary>Grows with every change of the world placement; compare it to notice a move without comparing matrices.</summary>
    public int Version { get; private set; }

    /// <summary>Called when the world placement changes; after that not again until somebody has read it.</summary>
    internal Action? Moved { get; set; }

    /// <summary>A place that is no number is not taken: it would spread to all that is measured against it.</summary>
    public virtual Vector3 LocalPosition
    {
        get => _localPosition;
        set
        {
            if (!float.IsFinite(value.LengthSquared()))
                return;
            _localPosition = value;
            Invalidate();
        }
    }

    public Quaternion LocalRotation
    {
        get => _localRotation;
        set
        {
            _localRotation = Maths.Rotation.Normalised(value);
            Invalidate();
        }
    }

    public Vector3 LocalScale
    {
        get => _localScale;
        set
        {
            if (value == _localScale)
                return; // what an animation holds in place is not painted again
            _localScale = value;
            Invalidate();
        }
    }

    /// <summary>Degrees, reported as 0 up to 360.</summary>
    public Vector3 LocalEuler
    {
        get => Maths.Rotation.ToEuler(_localRotation);
        set => LocalRotation = Maths.Rotation.FromEuler(value);
    }

    public Vector3 Position
    {
        get => ToWorldMatrix.Translation;
        set => LocalPosition = Parent == null ? value : Parent.InverseTransformPoint(value);
    }

    public Quaternion Rotation
    {
        get => Parent == null ? _localRotation : Parent.Rotation * _localRotation;
        set => LocalRotation = Parent == null ? value : Quaternion.Inverse(Parent.Rotation) * value;
    }

    public Vector3 Euler
    {
        get => Maths.Rotation.ToEuler(Rotation);
        set => Rotation = Maths.Rotation.FromEuler(value);
    }

    /// <summary>The scale in the world, exact as long as no parent is both turned and stretched.</summary>
    public Vector3 LossyScale => Parent == null ? _localScale : Parent.LossyScale * _localScale;

    public Vector3 Forward
    {
        get => Vector3.Transform(Vector3.UnitZ, Rotation);
        set => Rotation = Maths.Rotation.LookAt(value);
    }

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    public Matrix4x4 ToWorldMatrix
    {
        get
        {
            if (!_stale)
                return _toWorld;
            _toWorld =
                Matrix4x4.CreateScale(_localScale)
                * Matrix4x4.CreateFromQuaternion(_localRotation)
                * Matrix4x4.CreateTranslation(LocalPosition);
            if (Parent != null && !StandsAlone)
                _toWorld *= Parent.ToWorldMatrix;
            _stale = false;
            return _toWorld;
        }
    }

    public Vector3 TransformPoint(Vector3 local) => Vector3.Transform(local, ToWorldMatrix);

    /// <summary>The point in this object's space. A flattened axis (scale 0) maps to 0 instead of dividing by it.</summary>
    public Vector3 InverseTransformPoint(Vector3 world)
    {
        if (Matrix4x4.Invert(ToWorldMatrix, out var inverse))
            return Vector3.Transform(world, inverse);

        var local = Parent == null ? world : Parent.InverseTransformPoint(world);
        local = Vector3.Transform(local - LocalPosition, Quaternion.Inverse(_localRotation));
        return new Vector3(Divide(local.X, _localScale.X), Divide(local.Y, _localScale.Y), Divide(local.Z, _localScale.Z));

        static float Divide(float value, float by) => by == 0 ? 0 : value / by;
    }

    public Vector3 TransformDirection(Vector3 local) => Vector3.Transform(local, Rotation);

    public Vector3 InverseTransformDirection(Vector3 world) => Vector3.Transform(world, Quaternion.Inverse(Rotation));

    public void LookAt(Vector3 target) => Rotation = Maths.Rotation.LookAt(target - Position);

    /// <summary>Turns about the object's own axes.</summary>
    public void Turn(Vector3 degrees) => LocalRotation *= Maths.Rotation.FromEuler(degrees);

    internal virtual void CopyPlacement(Transform from, PlacementParts parts = PlacementParts.All)
    {
        if (parts.HasFlag(PlacementParts.Position))
            _localPosition = from._localPosition;
        if (parts.HasFlag(PlacementParts.Rotation))
            _localRotation = from._localRotation;
        if (parts.HasFlag(PlacementParts.Scale))
            _localScale = from._localScale;
        Invalidate();
    }

    internal virtual PlacementParts DifferencesTo(Transform other) =>
        (_localPosition == other._localPosition ? PlacementParts.None : PlacementParts.Position)
        | (_localRotation == other._localRotation ? PlacementParts.None : PlacementParts.Rotation)
        | (_localScale == other._localScale ? PlacementParts.None : PlacementParts.Scale);

    /// <summary>True when the parent's placement means nothing to it.</summary>
    private protected virtual bool StandsAlone => false;

    /// <summary>The world placement is no longer what it was when last asked for.</summary>
    protected virtual void OnMoved() => Moved?.Invoke();

    protected internal void Invalidate()
    {
        if (_stale)
            return; // everything below is stale already
        _stale = true;
        Version++;
        OnMoved();
        for (var i = 0; i < _children.Count; i++)
            if (!_children[i].StandsAlone)
                _children[i].Invalidate();
    }
}
