namespace Hubbub.Game.Units;

/// <summary>What the build buttons work, on the object of the player's unit while he makes a map.</summary>
public interface IBuilder
{
    bool IsActiveAndEnabled { get; }

    void DoBuild();
    void DoBuildRange();
}
