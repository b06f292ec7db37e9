namespace Hubbub.Engine.Animation;

/// <summary>Where a bone is put, counted from how it stood at the beginning.</summary>
/// <param name="Weight">How much this has to say: 0 for a bone that a clip does not move.</param>
internal record struct Placement(Vector3 Move, Quaternion Turn, Vector3 Scale, float Weight)
{
    public static Placement Rest => new(Vector3.Zero, Quaternion.Identity, Vector3.One, 0);

    public static Placement Blend(in Placement old, in Placement next, float share)
    {
        var weight = old.Weight + (next.Weight - old.Weight) * share;
        if (old.Weight == 0)
            return next with { Weight = weight };
        if (next.Weight == 0)
            return old with { Weight = weight };
        return new Placement(
            Vector3.Lerp(old.Move, next.Move, share),
            Quaternion.Slerp(old.Turn, next.Turn, share),
            Vector3.Lerp(old.Scale, next.Scale, share),
            weight
        );
    }
}

/// <summary>The objects that clips move: found by name once, with how they stood at the beginning.</summary>
internal sealed class Rig
{
    private readonly GameObject _root;
    private readonly List<Bone> _bones = [];
    private readonly Dictionary<string, int> _places = [];
    private readonly Dictionary<AnimationClip, BoundClip> _clips = [];

    public Rig(GameObject root, IEnumerable<AnimationClip> clips)
    {
        _root = root;
        foreach (var clip in clips)
            _clips.TryAdd(clip, new BoundClip(clip, this));
    }

    public int Count => _bones.Count;
    public GameObject Root => _root;

    public BoundClip? Bind(AnimationClip? clip) => clip == null ? null : _clips[clip];

    /// <summary>The number of the bone that a track moves; -1 when this object has none of that name.</summary>
    public int Place(Track track)
    {
        if (!_places.TryGetValue(track.Target, out var place))
        {
            var target = Find(track.Target);
            place = target == null ? -1 : _bones.Count;
            if (target != null)
                _bones.Add(new Bone(target.Transform));
            _places[track.Target] = place;
        }
        if (place >= 0)
            _bones[place].Add(track);
        return place;
    }

    public GameObject? Find(string target) => target == "" ? _root : _root.Find(target);

    public void Write(ReadOnlySpan<Placement> pose)
    {
        for (var i = 0; i < pose.Length; i++)
            _bones[i].Write(pose[i]);
    }

    /// <summary>Puts everything back to how it stood.</summary>
    public void Reset()
    {
        foreach (var bone in _bones)
            bone.Write(Placement.Rest);
        foreach (var clip in _clips.Values)
            clip.ResetMembers();
    }

    private sealed class Bone(Transform transform)
    {
        private readonly RectTransform? _rectangle = transform as RectTransform;
        private readonly Vector3 _position = transform is RectTransform rectangle
            ? new Vector3(rectangle.AnchoredPosition, 0)
            : transform.LocalPosition;
        private readonly Quaternion _rotation = transform.LocalRotation;
        private readonly Vector3 _scale = transform.LocalScale;
        private bool _moves,
            _turns,
            _scales;

        /// <summary>What no clip touches stays free for others.</summary>
        public void Add(Track track)
        {
            _moves |= track.Move != null;
            _turns |= track.Turn != null;
            _scales |= track.Scale != null;
        }

        public void Write(in Placement placement)
        {
            if (!transform.IsAlive)
                return;
            if (_moves && _rectangle != null)
                _rectangle.AnchoredPosition = new Vector2(_position.X + placement.Move.X, _position.Y + placement.Move.Y);
            else if (_moves)
                transform.LocalPosition = _position + placement.Move;
            if (_turns)
                transform.LocalRotation = _rotation * placement.Turn;
            if (_scales)
                transform.LocalScale = _scale * placement.Scale;
        }
    }
}
