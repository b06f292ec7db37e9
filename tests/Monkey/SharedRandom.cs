using System.Reflection;

namespace Hubbub.Monkey;

/// <summary>
/// The client draws from <see cref="Random.Shared"/>, which takes no seed. So that a run repeats, this sets the state of the generator
/// that the runtime keeps for the calling thread.
/// </summary>
internal static class SharedRandom
{
    private const BindingFlags Hidden = BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance;

    public static void Seed(int seed)
    {
        Random.Shared.Next(); // makes the generator
        var generator = Random.Shared.GetType().GetField("t_random", Hidden)?.GetValue(null)
            ?? throw new NotSupportedException("This runtime keeps the shared generator somewhere else.");
        var source = new Random(seed);
        foreach (var word in generator.GetType().GetFields(Hidden).Where(static field => field.FieldType == typeof(ulong)))
            word.SetValue(generator, (ulong)source.NextInt64());
    }
}
