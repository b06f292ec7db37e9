using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>A caption that types itself whenever it is switched on, and goes by itself.</summary>
[Rectangle]
public sealed class AnimationText : Component
{
    public string str_Key = "";

    /// <summary>The text on the same object, unless another one is named.</summary>
    public Text? text;

    /// <summary>Seconds for each letter.</summary>
    public float _delay = TypedText.SecondsPerLetter;

    /// <summary>Seconds that it stays when all is said.</summary>
    public float _duration = 2;

    protected override void OnEnable()
    {
        text ??= GetComponent<Text>() ?? GameObject.AddComponent<Text>();
        StopRoutines(); // they outlive a component that was only disabled
        if (str_Key != "")
            Run(_Say(LocalizerUtility.L(str_Key)));
    }

    private IEnumerator<Wait?> _Say(string message)
    {
        yield return Wait.For(TypedText.TypeInto(text!, message, _delay));
        yield return Wait.Seconds(_duration);
        GameObject.SetActive(false);
    }
}
