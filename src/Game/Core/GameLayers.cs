using Hubbub.Engine.Physics;

namespace Hubbub.Game.Core;

/// <summary>The layers of the world. Their numbers are also those of the maps' data.</summary>
public static class GameLayers
{
    public const int Platforms = 8,
        PlatformsForSkill = 9,
        Ladders = 10,
        Players = 11,
        PlayersNonHit = 12,
        DropItems = 13,
        Cars = 14,
        Skills = 15;

    /// <summary>From lamps to houses: in the way of who walks, but the camera looks through them.</summary>
    public const int Thin = 16;

    /// <summary>All that one sees of a thing whose crown or roof is in nobody's way. The camera looks through it.</summary>
    public const int Looks = 17;

    /// <summary>Walls and ceilings, which open like those of a doll's house for a camera behind them.</summary>
    public const int Walls = 18;

    /// <summary>What soaks up one more of a skill's hits than others do.</summary>
    public const int Shields = 25;

    // Masks for queries
    public const int Ground = 1 << Layers.Default | 1 << Platforms;
    public const int Solid = Ground | 1 << Thin | 1 << Walls;
    public const int Weapons = 1 << Platforms | 1 << PlatformsForSkill | 1 << Ladders | 1 << Players;
    public const int Pickups = 1 << DropItems | 1 << Cars;
    public const int maskPlayersNonHit = 1 << PlayersNonHit;

    private const int LayerCount = 32;

    /// <summary>Gives them their names, by which scenes and cameras ask for them.</summary>
    public static void Define()
    {
        Layers.Define(Platforms, Constants.Layers.PLATFORMS);
        Layers.Define(PlatformsForSkill, Constants.Layers.PLATFORMS_FOR_SKILL);
        Layers.Define(Ladders, Constants.Layers.LADDERS);
        Layers.Define(Players, Constants.Layers.PLAYERS);
        Layers.Define(PlayersNonHit, "Players_NonHit");
        Layers.Define(DropItems, Constants.Layers.DROP_ITEMS);
        Layers.Define(Cars, Constants.Layers.CARS);
        Layers.Define(Skills, Constants.Layers.SKILLS);
        Layers.Define(Thin, "Thin");
        Layers.Define(Looks, "Looks");
        Layers.Define(Walls, "Walls");
        Layers.Define(Shields, "Shields");
        for (var other = 0; other < LayerCount; other++)
            foreach (var bodiless in (ReadOnlySpan<int>)[PlayersNonHit, Looks]) // only queries find what lies there
                PhysicsWorld.Current.Collisions.Set(bodiless, other, collide: false);
    }
}
