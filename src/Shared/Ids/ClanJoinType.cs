namespace Hubbub.Shared;

/// <summary>How players get into a clan.</summary>
public static class ClanJoinType
{
    public const int Immediate = 0;
    public const int ByRequest = 1;
    public const int Private = 2;
    public const int Count = 3;
}
