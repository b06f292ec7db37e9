namespace Hubbub.Game.Tests.Core;

internal static class Rows
{
    /// <summary>Fills a column that our own tables leave empty. Each host reads its own rows, so nobody else sees this.</summary>
    public static void SetColumn(this ResourceBase row, string name, object value) => row.GetType().GetProperty(name)!.SetValue(row, value);
}
