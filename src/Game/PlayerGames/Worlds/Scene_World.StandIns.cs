/*
 * Opens the scene without a server by building a small map and a WelcomeField in memory and giving
 * them to HandleField, the same way a real welcome takes. Resources and block set have to be ready
 * before that call, and the talking unit can be looked up only after it.
 */
namespace Hubbub.Game.PlayerGames;

// What the scene shows when it is opened by itself: a meadow, and somebody to talk to.
public sealed partial class Scene_World
{
    private const int Size = 32,
        Human = 100,
        Grass = 2;

    private bool _isShowcase;

    public void FillWithStandIns()
    {
        _isShowcase = true;
        if (!ResourceManager.Get().loaded)
            ResourceManager.Get().Reload();
        terrain.blockSet.Build(ResourceManager.Get().tiles.Values); // it was made before there were any
        var map = new TGameMap
        {
            sizeX = Size,
            sizeY = 4,
            sizeZ = Size,
        };
        // Of 32 × 4 × 32 = 4096 cells the first 2048 are grass, two layers' worth, which fits the
        // units' posY of 2.
        for (var cell = 0; cell < map.sizeX * map.sizeY * map.sizeZ; cell++)
            map.tiles.Add(new TGameMapTile { tileID = cell < Size * Size * 2 ? Grass : 0u });

        var field = new WelcomeField
        {
            field = new TField(),
            me = Unit(1, "Pip", 0, 0),
            mapData = Zlib.Compress(networkSerializer.Encode(map), level: 1),
        };
        field.units.Add(Unit(2, "Momo", 3, 4));
        HandleField(field);
        GetUnitByID(2)!.Say(null, "Nice meadow! Who mows it?", Color.Black, enableLongText: false, SaySeconds);
        GetUnitByID(2)!.Transform.LocalRotation = Rotation.FromEuler(0, 200, 0);
    }

    /// <summary>
    /// Offsets count from the middle: x 3 and z 4 give 19 and 20.
    /// </summary>
    private static TUnit Unit(long id, string name, float x, float z) =>
        new()
        {
            id = id,
            playerID = id,
            name = name,
            dataID = Human,
            posX = Size / 2 + x,
            posY = 2,
            posZ = Size / 2 + z,
            dirZ = 1,
        };
}
