/*
 * Lets the players in a room change its map together: put tiles, rewrite the notice on a tile and
 * place objects. Each handler checks the request, changes the match's plot and then tells the
 * room. Tiles and objects need OpenPlot, while notices go by IsWorkshop and Plot. Only a tile gets
 * a direct reply, so its sender is left out of the broadcast.
 */
using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>Building a map from inside it, with everybody who is in the room.</summary>
internal static class Building
{
    public static void AddTo(Router router)
    {
        Playing.On<PutMapTile>(router, static (match, me, put) =>
        {
            var tile = put.tile ?? new TGameMapTile();
            // Put runs only when the notice is short enough, and the comparison with true makes a
            // missing open plot fail like a refused tile.
            var isPut = tile.noticeText.Length <= Limits.MapNotice && match.OpenPlot?.Put(put.posX, put.posY, put.posZ, tile) == true;
            me.Owner!.Edge!.Reply(isPut ? new PutMapTile.Result { tile = tile } : new PutMapTile.Result { status = StatusCode.FAILED });
            if (isPut)
                match.Tell(
                    new UpdateMapTile
                    {
                        posX = put.posX,
                        posY = put.posY,
                        posZ = put.posZ,
                        tile = tile,
                    },
                    except: me
                );
            else if (put.posY == 0 && match.OpenPlot != null)
                Fields.Warn(match, me, Texts.Bottom);
        });
        Playing.On<PutMapTileNoticeText>(router, static (match, me, notice) =>
        {
            // A request that fails here gets no answer. The notice needs a tile that already
            // stands there, with an id above 0.
            if (
                !match.IsWorkshop // also during a test: somebody may have begun to write before
                || match.Plot is not { } plot
                || plot.TileAt(notice.posX, notice.posY, notice.posZ) is not { tileID: > 0 } tile
                || notice.text.Length > Limits.MapNotice
            )
                return;
            tile.noticeText = notice.text;
            plot.Put(notice.posX, notice.posY, notice.posZ, tile);
            match.Tell(
                new UpdateMapTile
                {
                    posX = notice.posX,
                    posY = notice.posY,
                    posZ = notice.posZ,
                    tile = tile,
                },
                except: me
            );
        });
        Playing.On<BuildObject>(router, static (match, _, build) =>
        {
            if (match.OpenPlot is not { } plot || build.@object is not { } placed || !IsFinite(placed))
                return;
            plot.Put(placed);
            match.Tell(build); // its builder, too, sees it only now
        });
    }

    /// <summary>
    /// One test does for all nine numbers, because a NaN or an infinity in any of them carries
    /// through the sum. Finite numbers whose sum overflows, such as 3e38 twice, are turned away as
    /// well.
    /// </summary>
    private static bool IsFinite(TFIeldObject placed) =>
        float.IsFinite(
            placed.posX
                + placed.posY
                + placed.posZ
                + placed.scaleX
                + placed.scaleY
                + placed.scaleZ
                + placed.rotX
                + placed.rotY
                + placed.rotZ
        );
}
