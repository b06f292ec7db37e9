using Hubbub.Engine.Input;
using Hubbub.Engine.Rendering;
using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

// What scripts see of the player's hands and of the scene.

public sealed class ScriptInput
{
    /// <summary>In pixels from the upper left corner of the screen.</summary>
    public ScriptPoint mousePosition
    {
        get
        {
            ScriptStage.Current.ReadsPointer = true;
            return new(Inputs.MousePosition.X, Host.Current.Display.Size.Height - Inputs.MousePosition.Y);
        }
    }

    /// <param name="button">0 for the first one, 1 for the second, 2 for the wheel.</param>
    public bool GetMouseButton(int button) => IsButton(button) && Host.Current.Input.IsHeld((MouseButton)button);

    /// <inheritdoc cref="GetMouseButton"/>
    public bool GetMouseButtonDown(int button) => IsButton(button) && Host.Current.Input.IsPressed((MouseButton)button);

    /// <inheritdoc cref="GetMouseButton"/>
    public bool GetMouseButtonUp(int button) => IsButton(button) && Host.Current.Input.IsReleased((MouseButton)button);

    /// <summary>Whether that finger, or any for a negative number, rests on the interface.</summary>
    public bool IsTouchUI(int button) => GameManager.Get().scene.OrNull()?.IsPointerOnUI(button) == true;

    private static bool IsButton(int button) => button is >= 0 and <= 2;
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
                _camera.Transform.LocalPosition = _camera.Transform.LocalPosition with
                {
                    X = ScriptStage.Finite(value.x),
                    Y = -ScriptStage.Finite(value.y),
                };
        }
    }

    /// <summary>Half the height that a flat camera sees.</summary>
    public float orthographicSize
    {
        get => _camera.IsAlive() ? _camera.Height / 2 : 0;
        set
        {
            if (_camera.IsAlive())
                _camera.Height = ScriptStage.Finite(value) * 2;
        }
    }

    /// <summary>It follows whom the scene says.</summary>
    public object? target
    {
        get => null;
        set { }
    }
}

/// <summary>The pad on the screen, if the scene has one.</summary>
public sealed class ScriptDpadController
{
    private readonly DpadController? _dpadController;

    internal ScriptDpadController(DpadController? pad) => _dpadController = pad;

    public ScriptPoint? position
    {
        get => _dpadController.IsAlive() ? ScriptPoint.From(_dpadController.GameObject.Rectangle!.AnchoredPosition) : null;
        set
        {
            if (_dpadController.IsAlive() && value != null)
                _dpadController.GameObject.Rectangle!.AnchoredPosition = ScriptStage.Finite(value);
        }
    }

    public bool visible
    {
        get => _dpadController.IsAlive() && _dpadController.IsActiveAndEnabled;
        set => _dpadController.OrNull().SetActive(value);
    }

    public bool touched => _dpadController.IsAlive() && _dpadController.touched;
    public bool oldTouched => _dpadController.IsAlive() && _dpadController.oldTouched;
    public ScriptPoint? direction => _dpadController.IsAlive() ? ScriptPoint.From(_dpadController.direction) : null;
}

/// <summary>Tables as JSON.</summary>
public sealed class ScriptUtility
{
    private readonly ScriptClient _scriptManager;

    internal ScriptUtility(ScriptClient scriptManager) => _scriptManager = scriptManager;

    public Table JSONParse(string json) => _scriptManager.script.Json.Parse(json);

    public string JSONSerialize(Table table) => _scriptManager.script.Json.Serialize(table);
}
