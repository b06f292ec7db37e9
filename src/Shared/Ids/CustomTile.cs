namespace Hubbub.Shared;

/// <summary>Tiles with a part in the rules of players' own maps.</summary>
public static class CustomTile
{
    public const int RED_SPAWN = 20004;
    public const int BLUE_SPAWN = 20005;
    public const int BOMB_INSTALLATION = 20015;
    public const int TARGET = 20022;
}
