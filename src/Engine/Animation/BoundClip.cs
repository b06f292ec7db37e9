/*
 * Looks up once what a clip's tracks move on a Rig, so that playing needs no search by name.
 * AnimatorLayer calls Sample and WriteMembers for each new pose, CallCues as time goes on, and
 * ResetMembers when it enters another state.
 */
namespace Hubbub.Engine.Animation;

/// <summary>A clip with the bones, members and operations it finds on one object.</summary>
internal sealed class BoundClip
{
    private readonly Rig _rig;
    private readonly List<(Track Track, int Bone)> _bones = [];
    private readonly List<BoundMember> _members = [];
    /// <summary>
    /// Null until a cue is first due; then one entry per cue, in the same order, null where no
    /// operation was found.
    /// </summary>
    private WiredCall?[]? _calls;

    public BoundClip(AnimationClip clip, Rig rig)
    {
        (Clip, _rig) = (clip, rig);
        foreach (var track in clip.Tracks)
        {
            // A track with a member never moves a bone, and one whose bone isn't found is left
            // out.
            if (track.Member != "")
                AddMember(track);
            else if (rig.Place(track) is >= 0 and var bone)
                _bones.Add((track, bone));
        }
    }

    public AnimationClip Clip { get; }

    public void Sample(float second, Span<Placement> pose)
    {
        pose.Fill(Placement.Rest);
        foreach (var (track, bone) in _bones)
        {
            ref var placement = ref pose[bone];
            // Marks the bone as driven; Animator passes over those without weight.
            placement.Weight = 1;
            if (track.Move != null)
                placement.Move = track.Move.At(second, Clip, track.Ease);
            if (track.Turn != null)
                placement.Turn = Rotation.FromEuler(track.Turn.At(second, Clip, track.Ease));
            if (track.Scale != null)
                placement.Scale = track.Scale.At(second, Clip, track.Ease);
        }
    }

    private void AddMember(Track track)
    {
        // A track with a mistake is logged and dropped, while the others still play.
        try
        {
            if (BoundMember.Create(track, Clip, _rig) is { } member)
                _members.Add(member);
        }
        catch (FormatException exception)
        {
            Log.Error($"The animation '{Clip.Name}': {exception.Message}");
        }
    }

    public void WriteMembers(float second)
    {
        foreach (var member in _members)
            member.Write(second);
    }

    public void ResetMembers()
    {
        foreach (var member in _members)
            member.Reset();
    }

    /// <summary>Calls what lies after <paramref name="from"/> and up to <paramref name="to"/>.</summary>
    public void CallCues(float from, float to)
    {
        // The start is excluded so that no cue is called twice. In a one-second loop going from
        // 0.9 to 1.2, the second round asks for -0.1 to 0.2 and so catches a cue at 0.
        for (var i = 0; i < Clip.Cues.Count; i++)
        {
            var at = Clip.Cues[i].At;
            if (at <= from || at > to)
                continue;
            _calls ??= Clip.Cues.ConvertAll(cue => CueCall.Find(cue, Clip, _rig.Root)).ToArray();
            if (_calls[i] is { } call && call.Target.IsAlive())
                call.Invoke(null);
        }
    }
}
