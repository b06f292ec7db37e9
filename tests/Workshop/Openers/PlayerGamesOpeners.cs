/*
 * Opens the popup of games, which needs the web, and waits until a first Cell_Game shows that they
 * were listed.
 */
namespace Hubbub.Workshop;

internal sealed class PlayerGamesOpeners : Openers
{
    public PlayerGamesOpeners()
    {
        Via<Popup_Games>(
            preview =>
            {
                preview.Show<Popup_Games>();
                preview.Test.Await(() => preview.Host.Objects.FindFirst<Cell_Game>() != null, "the games were listed");
            },
            needsWeb: true
        );
    }
}
