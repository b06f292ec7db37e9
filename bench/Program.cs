/*
 * Maps names to benchmarks and runs those given on the command line in that order, or the whole
 * dictionary when there are none.
 */
using Hubbub.Bench;

// Each topic measures one subject and prints its own table.
var topics = new Dictionary<string, Action>
{
    ["attacks"] = AttacksTopic.Run,
    ["data"] = DataTopic.Run,
    ["drawing"] = DrawingTopic.Run,
    ["frames"] = FramesTopic.Run,
    ["hitches"] = HitchesTopic.Run,
    ["interface"] = InterfaceTopic.Run,
    ["kills"] = KillsTopic.Run,
    ["lobby"] = LobbyTopic.Run,
    ["maps"] = MapsTopic.Run,
    ["match"] = MatchTopic.Run,
    ["memory"] = MemoryTopic.Run,
    ["mix"] = MixTopic.Run,
    ["network"] = NetworkTopic.Run,
    ["physics"] = PhysicsTopic.Run,
    ["protocol"] = ProtocolTopic.Run,
    ["sounds"] = SoundsTopic.Run,
    ["start"] = StartTopic.Run,
    ["voxel"] = VoxelTopic.Run,
};

foreach (string name in args.Length > 0 ? args : [.. topics.Keys])
{
    // An unknown name ends the run with code 2, after the topics before it have already run.
    if (!topics.TryGetValue(name, out var run))
    {
        Console.Error.WriteLine($"There is no topic '{name}'. Topics: {string.Join(", ", topics.Keys)}");
        return 2;
    }
    run();
}
// Passes on a failure that a topic may have set.
return Environment.ExitCode;
