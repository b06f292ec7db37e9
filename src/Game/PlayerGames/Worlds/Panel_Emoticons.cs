using Hubbub.Engine.Templates;

namespace Hubbub.Game.PlayerGames;

/// <summary>The sheet for emoticons. Block worlds have none to put on it.</summary>
[Rectangle]
public sealed class Panel_Emoticons : Component
{
    public GameObject cellTemplate = null!;

    private bool _init;

    protected override void OnEnable()
    {
        if (_init)
            return;
        _init = true;
        cellTemplate.SetActive(false);
    }
}
