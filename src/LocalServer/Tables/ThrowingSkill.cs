namespace Hubbub.LocalServer.Tables;

/// <summary>The skills that throw something, which tasks count. Others dash, heal or put something down.</summary>
internal static class ThrowingSkill
{
    private static readonly Lazy<HashSet<int>> All = new(static () =>
        [.. Table.Read("Skills").Elements().Where(static row => row.Tags().Contains("THROW")).Select(static row => row.Number("ID"))]
    );

    public static bool Is(int skill) => All.Value.Contains(skill);
}
