/*
 * Counts the characters inside its trigger and shows one of two moods. Enter and exit both go
 * through Count, which calls Show after each change; OnStart calls it once for the state before
 * any visit.
 */
using Hubbub.Engine.Animation;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;

namespace Hubbub.Workshop.Playground;

/// <summary>Dreams until somebody comes near, and is glad of the company as long as it lasts.</summary>
public sealed class Sleeper : Component, ITriggerListener
{
    private const int Sits = 4,
        Dances = 2;

    public GameObject figure = null!;
    public GameObject dream = null!;
    public GameObject joy = null!;

    /// <summary>
    /// A number, not a flag: when one of two visitors leaves, 1 remains and it stays awake.
    /// </summary>
    private int _visitors;

    [RuntimeState]
    public bool IsAwake => _visitors > 0;

    public void OnTriggerEnter(Collider other) => Count(other, 1);

    public void OnTriggerExit(Collider other) => Count(other, -1);

    protected override void OnStart() => Show();

    private void Count(Collider other, int change)
    {
        if (other is not CharacterController)
            return;
        _visitors += change;
        Show();
    }

    private void Show()
    {
        figure.GetComponent<Animator>()!.Set("Emotion", IsAwake ? Dances : Sits);
        dream.SetActive(!IsAwake);
        joy.SetActive(IsAwake);
    }
}
