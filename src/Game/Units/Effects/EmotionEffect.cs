namespace Hubbub.Game.Units;

/// <summary>An effect of an emotion in two stages: the first for a while, then the second for good.</summary>
public sealed class EmotionEffect : Component
{
    public List<GameObject> effects = [];

    private int effectNum;
    private float activeTime;
    private float dellayTime;

    /// <param name="time">Seconds of the first stage; with 0 it stays.</param>
    public void SetEmotionEffect(float time)
    {
        if (effects.Count == 0)
            return;
        foreach (var effect in effects)
            effect.SetActive(false);
        effectNum = 0;
        activeTime = 0;
        dellayTime = time;
        effects[0].SetActive(true);
    }

    protected override void OnUpdate()
    {
        if (dellayTime == 0 || effectNum >= effects.Count)
            return;
        activeTime += Time.Delta;
        if (activeTime < dellayTime)
            return;
        activeTime = 0;
        effects[effectNum++].SetActive(false);
        if (effectNum >= effects.Count)
            return;
        effects[effectNum].SetActive(true);
        effectNum = 0;
    }
}
