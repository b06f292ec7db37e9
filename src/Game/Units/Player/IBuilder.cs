namespace Hubbub.Game.Units;

/// <summary>What the build buttons work, on the object of the player's unit while a map is being made.</summary>
public interface IBuilder
{
    bool IsActiveAndEnabled { get; }

    void DoBuild();
    void DoBuildRange();
}
