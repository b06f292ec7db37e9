using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Core;

/// <summary>
/// Translates its object once, when it appears. For keys that code or data brings; a layout that knows its text writes
/// <c>text="@Key"</c>, which also follows a change of the language.
/// </summary>
[Rectangle]
public sealed class UITranslator : Component
{
    /// <summary>The text's key. A choice has one for each of its options instead: the options themselves.</summary>
    public string key = "";

    protected override void OnStart()
    {
        if (GetComponent<Dropdown>() is { } choice)
        {
            choice.Options = Array.ConvertAll(choice.Options, static option => LocalizerUtility.L(option));
            choice.Close();
        }
        else if (GetComponent<Panel>() is { } panel)
            panel.Label = LocalizerUtility.L(key);
        else if (GetComponent<Text>() is { } text)
            text.Text = LocalizerUtility.L(key);
    }
}
