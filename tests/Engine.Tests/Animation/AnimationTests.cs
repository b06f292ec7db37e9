/*
 * Runs a small puppet, a root with three child bones, through a state machine and clips written as
 * XML into a temporary content folder. The constructor builds the scene once for each test. A test
 * then sets parameters, steps the host and compares transforms, normalised time and the notes that
 * cues and state changes leave on the puppet. The expected numbers follow from 60 frames a second
 * and the clip lengths in the XML, so changing a clip or a blend time means working them out
 * again.
 */
using System.Numerics;
using Hubbub.Engine.Animation;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;

namespace Hubbub.Engine.Tests.Animation;

public sealed class AnimationTests : IDisposable
{
    /// <summary>
    /// The two layers share the arm: the run clip turns it to 10 degrees and the wave clip to 90,
    /// while the state None has no clip and lets the run show through. The way from Hurt to Idle
    /// has no condition, so it is taken when the clip ends.
    /// </summary>
    private readonly TestContent _content = new TestContent()
        .Write(
            "Animations/Doll.xml",
            """
            <StateMachine>
              <parameter name="Pace" value="0"/>
              <parameter name="Rate" kind="Float" value="1"/>
              <parameter name="Hurt" kind="Trigger"/>
              <parameter name="Wave" kind="Bool"/>
              <layer name="body">
                <state name="Idle"><transition to="Run" when="Pace = 1" blend="0"/></state>
                <state name="Run" clip="Doll/run" speedBy="Rate"><transition to="Idle" when="Pace = 0"/></state>
                <state name="Hurt" clip="Doll/hurt" tag="Short"><transition to="Idle" blend="0"/></state>
                <transition to="Hurt" when="Hurt" blend="0"/>
              </layer>
              <layer name="arms">
                <state name="None"><transition to="Wave" when="Wave" blend="0.2"/></state>
                <state name="Wave"><clip loop="true"><track target="arm" turn="0 0 90"/></clip><transition to="None" when="!Wave" blend="0.2"/></state>
              </layer>
            </StateMachine>
            """
        )
        .Write(
            "Animations/Doll/run.xml",
            """
            <AnimationClip seconds="0.5" loop="true">
              <track target="leg" turn="-40 0 0 | 40 0 0"/>
              <track target="arm" turn="0 0 10"/>
              <cue at="0.25" call="Note('step')"/>
            </AnimationClip>
            """
        )
        .Write(
            "Animations/Doll/hurt.xml",
            """
            <AnimationClip seconds="0.3">
              <track move="0: 0 0 0 | 0.1: 0 0 -1 | 0.3: 0 0 0" ease="Linear"/>
              <track target="tears" member="active" values="true | true"/>
              <track target="tears" member="Doll.wetness" values="0 | 3"/>
            </AnimationClip>
            """
        );

    private readonly TestHost _host;
    private readonly Doll _doll;
    private readonly Animator _animator;
    private readonly Transform _leg,
        _arm,
        _tears;

    /// <summary>
    /// The content folder is filled by its field initialiser before this runs, so the machine can
    /// be found by name here. Bones carry the names that the tracks use as targets.
    /// </summary>
    public AnimationTests()
    {
        _host = new TestHost(new HostOptions { ContentRoots = [_content.Folder] });
        _doll = new GameObject("doll").AddComponent<Doll>();
        (_leg, _arm, _tears) = (Add("leg"), Add("arm"), Add("tears"));
        // The run clip only turns the leg, so this offset must survive the pose.
        _leg.LocalPosition = new Vector3(0, 0.4f, 0);
        _tears.GameObject.AddComponent<Doll>();
        // Starts inactive so that the hurt clip has something to switch on, and to restore
        // afterwards.
        _tears.GameObject.SetActive(false);
        _animator = _doll.GameObject.AddComponent<Animator>();
        _animator.Machine = _host.Host.Animators.Find<StateMachine>("Doll");

        Transform Add(string name)
        {
            var bone = new GameObject(name).Transform;
            bone.SetParent(_doll.Transform);
            return bone;
        }
    }

    /// <summary>
    /// The host goes first, as it was given the folder as its content root.
    /// </summary>
    public void Dispose()
    {
        _host.Dispose();
        _content.Dispose();
    }

    [Fact]
    public void ParametersLeadFromStateToState()
    {
        _animator.StateEntered.Add(state => _doll.Note(state.Name));
        _animator.Set("Pace", 1);
        // Half a second is one full run of the clip, so its cue at 0.25 is called once.
        _host.Step(30);
        Assert.Equal(["Run", "step"], _doll.Notes);
        Assert.Equal(StateMachine.Hash("Run"), _animator.CurrentState.Hash);
        // 46 frames are 0.767 s, or 1.53 loops of 0.5 s. That is near the middle of the second
        // loop, where the leg is expected at its second key.
        _host.Step(16);
        Assert.InRange(_animator.NormalizedTime, 1.4f, 1.6f); // a loop counts on
        Assert.Equal(40, Degrees(_leg).X, 5f);
        Assert.Equal(new Vector3(0, 0.4f, 0), _leg.LocalPosition);

        _doll.Notes.Clear();
        _animator.SetTrigger("Hurt");
        // Six frames are 0.1 s: the move is at its key of -1, and the wetness a third of the way
        // from 0 to 3. The track without a target moves the animator's own object.
        _host.Step(6);
        Assert.Equal((true, -1f), (_tears.GameObject.ActiveSelf, MathF.Round(_doll.Transform.Position.Z, 1)));
        Assert.InRange(_tears.GetComponent<Doll>()!.Wetness, 0.9f, 1.1f);
        // Without this, Idle would lead straight back to Run.
        _animator.Set("Pace", 0);
        _host.StepUntil(() => _animator.CurrentState.Name == "Idle", "the blow is over", 0.3f);
        _host.Step();
        // What the clip switched on or moved returns to its former value once no state drives it.
        Assert.Equal((false, 0f), (_tears.GameObject.ActiveSelf, _doll.Transform.Position.Z));
        _host.Step(30); // the trigger was used up
        Assert.Equal(["Hurt", "Idle"], _doll.Notes);
    }

    [Fact]
    public void ArmsWaveWhileLegsRun()
    {
        _animator.Set("Pace", 1);
        _animator.Set("Wave", true);
        // 0.1 s is half of the 0.2 s blend, so the arm is about midway between 10 and 90 degrees.
        _host.Step(6);
        Assert.InRange(Degrees(_arm).Z, 20, 80); // on its way from the run's arm to the wave's
        _host.Step(10);
        Assert.Equal(90, Degrees(_arm).Z, 0.1f);
        Assert.NotEqual(0, Degrees(_leg).X);
        _animator.Set("Wave", false);
        // 16 frames are 0.267 s, longer than the blend, so only the run's 10 degrees are left.
        _host.Step(16);
        Assert.Equal(10, Degrees(_arm).Z, 0.1f);
    }

    [Fact]
    public void SpeedPhaseAndPauseAreTheGames()
    {
        _animator.Play("Run", normalizedTime: 0.5f);
        // Play enters Run without a transition, but Run leads to Idle while Pace is 0.
        _animator.Set("Pace", 1);
        _animator.Set("Rate", 0.5f);
        // 0.25 s at half speed is 0.125 s of a 0.5 s clip, which adds 0.25 to the starting 0.5.
        _host.Step(15);
        Assert.Equal(0.75f, _animator.NormalizedTime, 0.01f);
        Time.Scale = 0;
        _host.Step(15);
        Assert.Equal(0.75f, _animator.NormalizedTime, 0.01f);
        // Real time goes on at a time scale of 0, so the same 15 frames now add another 0.25.
        _animator.Unscaled = true;
        _host.Step(15);
        Assert.Equal(1, _animator.NormalizedTime, 0.01f);
        _animator.Rebind();
        Assert.Equal(("Idle", 0), (_animator.CurrentState.Name, _animator.GetInt("Pace")));
    }

    [Fact]
    public void ABoneCanBeTurnedFurtherAfterThePose()
    {
        // The run's pose sets the arm to 10 degrees each frame before this adds 30. Were the pose
        // not written anew, ten frames would add up to 300.
        _animator.Posed = () => _arm.Turn(new Vector3(0, 0, 30));
        _animator.Set("Pace", 1);
        _host.Step(10);
        Assert.Equal(40, Degrees(_arm).Z, 0.1f); // once on top of each pose, not more and more
    }

    [Fact]
    public void AClipPlaysByNameUntilItsEnd()
    {
        var player = _tears.GameObject.AddComponent<ClipPlayer>();
        player.Clips =
        [
            new AnimationClip
            {
                Name = "Drop",
                Seconds = 0.2f,
                Tracks = [new Track { Move = VectorKeys.Parse("0 1 0 | 0 -2 0") }],
                Cues = [new Cue { At = 0, Call = "Note('fell')" }],
            },
        ];
        var notes = _tears.GetComponent<Doll>()!.Notes;
        _tears.GameObject.SetActive(true);
        Assert.Equal((true, 1f), (player.IsPlaying, _tears.LocalPosition.Y)); // also in the picture of this frame
        Assert.Empty(notes); // whoever makes a thing has yet to put it in its place
        // 14 frames are 0.233 s, just past the clip's 0.2 s. The last key stays in place after the
        // end.
        _host.Step(14);
        Assert.Equal((false, -2f, "fell"), (player.IsPlaying, _tears.LocalPosition.Y, Assert.Single(notes)));
        player.Play("Drop");
        Assert.Equal((true, 1f), (player.IsPlaying, _tears.LocalPosition.Y));
    }

    [Fact]
    public void SmoothKeysNeverSwingPastTheirValues()
    {
        var clip = new AnimationClip { Seconds = 4 };
        // Five keys over four seconds lie one second apart. A plain smooth curve would swing
        // beyond the two equal keys and below the 0.5.
        var keys = VectorKeys.Parse("0 | 1 | 1 | 0.5 | 2");
        for (var second = 0f; second <= 4; second += 0.05f)
            Assert.InRange(keys.At(second, clip).X, 0, 2);
        for (var second = 1f; second <= 2; second += 0.05f)
            Assert.Equal(1, keys.At(second, clip).X);
        Assert.Equal(0.5f, keys.At(3, clip).X);
    }

    [Fact]
    public void APlayingAnimatorCostsNoMemory()
    {
        _animator.Set("Pace", 1);
        // 16 frames pass the cue at 0.25 s. The next is due at 0.75 s, so the two measured frames
        // contain none.
        _host.Step(16); // its first step calls a cue, which may cost something
        Assert.Equal(0, Memory.AllocatedBy(() => _host.Step(2)));
    }

    private static Vector3 Degrees(Transform transform) => transform.LocalEuler;

    /// <summary>
    /// The clip writes to Doll.wetness and reaches Wetness, so members are found whatever their
    /// case.
    /// </summary>
    private sealed class Doll : Component
    {
        public List<string> Notes { get; } = [];
        public float Wetness { get; set; }

        /// <summary>
        /// Called by the clips' cues by name as well as by the tests, so renaming it breaks the
        /// XML.
        /// </summary>
        public void Note(string text) => Notes.Add(text);
    }
}
