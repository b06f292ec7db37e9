using Hubbub.Engine.Templates;

namespace Hubbub.Game.PlayerGames;

/// <summary>The sheet for emoticons. Block worlds have none to put on it: it says so for a moment, while the player goes on.</summary>
[Rectangle]
public sealed class Panel_Emoticons : Component
{
    private const float SecondsToRead = 3;

    public GameObject cellTemplate = null!;

    private bool _init;

    protected override void OnEnable()
    {
        this.Run(() => GameObject.SetActive(false), SecondsToRead);
        if (_init)
            return;
        _init = true;
        cellTemplate.SetActive(false);
    }
}
