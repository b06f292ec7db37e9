/*
 * Puts a test's markup into a canvas template, starts a host on it and runs one frame, so that a
 * test begins with a page that has been through a step. Find and Box look things up by name, while
 * Click and Drag play the mouse. Disposing ends the host before the content folder that it was
 * given.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Engine.Tests.UI;

/// <summary>A screen of 1920 by 1080 with a page written in the test, in the shipped theme.</summary>
internal sealed class TestPage : IDisposable
{
    private readonly TestContent _content = new();

    public TestPage(string page)
    {
        _content.Write("Page.xml", $"<Canvas>{page}</Canvas>");
        Test = new TestHost(new HostOptions { Size = new Size(1920, 1080), ContentRoots = [_content.Folder, TestContent.Shipped] });
        Canvas = Template.Create<Canvas>("Page");
        Test.Step();
    }

    public TestHost Test { get; }
    public Canvas Canvas { get; }
    public InputState Input => Test.Host.Input;

    public T Find<T>(string name)
        where T : Component =>
        Canvas.GameObject.Find(name)?.GetComponent<T>() ?? throw new KeyNotFoundException($"There is no {typeof(T).Name} '{name}'.");

    public RectTransform Box(string name) => Canvas.GameObject.Find(name)!.Rectangle!;

    public static Vector2 MiddleOf(RectTransform box) => box.ToScreen(box.Rect.Center);

    public void Click(string name) => Test.Click(MiddleOf(Box(name)));

    /// <summary>Drags in ten steps and lets go, each in a frame of its own.</summary>
    public void Drag(Vector2 from, Vector2 way)
    {
        Input.Post(InputEvent.MouseDown(from));
        Test.Step();
        for (var i = 1; i <= 10; i++)
        {
            // The tenth move already stands at from + way, so letting go there adds no way of its
            // own.
            Input.Post(InputEvent.MouseMove(from + way * i / 10));
            Test.Step();
        }
        Input.Post(InputEvent.MouseUp(from + way));
        Test.Step();
    }

    public void Dispose()
    {
        Test.Dispose();
        _content.Dispose();
    }
}
