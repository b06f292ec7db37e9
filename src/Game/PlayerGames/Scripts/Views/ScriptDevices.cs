using Hubbub.Engine.Input;
using Hubbub.Engine.Rendering;
using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

// What scripts see of the player's hands and of the scene.

public sealed class ScriptInput
{
    /// <summary>In pixels from the upper left corner of the screen.</summary>
    public ScriptPoint mousePosition => new(Inputs.MousePosition.X, Host.Current.Display.Size.Height - Inputs.MousePosition.Y);

    /// <param name="button">0 for the first one, 1 for the second, 2 for the wheel.</param>
    public bool GetMouseButton(int button) => Host.Current.Input.IsHeld((MouseButton)button);

    /// <inheritdoc cref="GetMouseButton"/>
    public bool GetMouseButtonDown(int button) => Host.Current.Input.IsPressed((MouseButton)button);

    /// <inheritdoc cref="GetMouseButton"/>
    public bool GetMouseButtonUp(int button) => Host.Current.Input.IsReleased((MouseButton)button);

    /// <summary>Whether that finger, or any for a negative number, rests on the interface.</summary>
    public bool IsTouchUI(int button) => GameManager.Get().scene.OrNull()?.IsPointerOnUI(button) == true;
}

/// <summary>The camera of the scene, as if the world were flat and y went down.</summary>
public sealed class ScriptCamera
{
    private readonly Camera? _camera;

    internal ScriptCamera(Camera? camera) => _camera = camera;

    public ScriptPoint? position
    {
        get => _camera.IsAlive() ? new ScriptPoint(_camera.Transform.LocalPosition.X, -_camera.Transform.LocalPosition.Y) : null;
        set
        {
            if (_camera.IsAlive() && value != null)
                _camera.Transform.LocalPosition = _camera.Transform.LocalPosition with { X = value.x, Y = -value.y };
        }
    }

    /// <summary>Half the height that a flat camera sees.</summary>
    public float orthographicSize
    {
        get => _camera.IsAlive() ? _camera.Height / 2 : 0;
        set
        {
            if (_camera.IsAlive())
                _camera.Height = value * 2;
        }
    }

    /// <summary>It follows whom the scene says.</summary>
    public ScriptUnit? target
    {
        get => null;
        set { }
    }
}

/// <summary>The pad on the screen, if the scene has one.</summary>
public sealed class ScriptDpadController
{
    private readonly DpadController? _pad;

    internal ScriptDpadController(DpadController? pad) => _pad = pad;

    public ScriptPoint? position
    {
        get => _pad.IsAlive() ? ScriptPoint.From(_pad.GameObject.Rectangle!.AnchoredPosition) : null;
        set
        {
            if (_pad.IsAlive() && value != null)
                _pad.GameObject.Rectangle!.AnchoredPosition = value.ToVector();
        }
    }

    public bool visible
    {
        get => _pad.IsAlive() && _pad.IsActiveAndEnabled;
        set => _pad.OrNull().SetActive(value);
    }

    public bool touched => _pad.IsAlive() && _pad.touched;
    public bool oldTouched => _pad.IsAlive() && _pad.oldTouched;
    public ScriptPoint? direction => _pad.IsAlive() ? ScriptPoint.From(_pad.sizeDirection) : null;
}

/// <summary>Tables as JSON.</summary>
public sealed class ScriptUtility
{
    private readonly ScriptInterpreter _interpreter;

    internal ScriptUtility(ScriptInterpreter interpreter) => _interpreter = interpreter;

    public Table JSONParse(string json) => _interpreter.ParseJson(json);

    public string JSONSerialize(Table table) => ScriptJson.Serialize(table);
}
