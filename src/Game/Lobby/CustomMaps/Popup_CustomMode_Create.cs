using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>Begins a new map, or changes what is written about one.</summary>
public sealed class Popup_CustomMode_Create : UIPopup_Base
{
    private const int Preset = -1;

    /// <summary>What can be chosen; the last two begin with what the server thinks best.</summary>
    public int[] Modes = [RoomMode.ESCAPE_EASY, RoomMode.ZOMBIE_INFECTION, RoomMode.NO_RULE],
        Sizes = [Preset, 64, 96],
        Durations = [Preset, 180, 300, 600, 3600];

    public InputField inputName = null!,
        inputDesc = null!;
    public Dropdown dropModes = null!,
        dropSize = null!,
        dropDuration = null!;
    public Text txtModeHelp = null!;

    /// <summary>What the lists offer now: a map keeps its own mode and length, whatever they are.</summary>
    private int[] _modes = [],
        _durations = [];

    private long _id;
    private bool _join;

    /// <summary>Hears that the map is saved.</summary>
    private Action? _callback;

    public override void Initialize()
    {
        base.Initialize();
        Fill(new TCustomMap { mode = Modes[0], duration = Preset });
        _id = 0;
        _join = true;
        _callback = null;
        dropModes.Interactable = dropSize.Interactable = true;
        inputName.Focus();
    }

    /// <summary>For a new map.</summary>
    public void Initialize(Action callback) => _callback = callback;

    /// <param name="join">Opens the map to build on it once it is saved.</param>
    /// <param name="edit">Its mode and its size stay as they are.</param>
    public void Initialize(TCustomMap map, bool join, bool edit, Action callback)
    {
        _id = map.id;
        _join = join;
        _callback = callback;
        Fill(map);
        if (!edit)
            dropModes.Value = dropDuration.Value = 0;
        dropModes.Interactable = dropSize.Interactable = !edit;
    }

    public void OnOK()
    {
        PlayClick();
        var name = inputName.Text;
        if (name == "")
        {
            GameManager.Get().AlertThen(LocalizerUtility.L("Popup_CustomMode_NameRequired"), inputName.Focus);
            return;
        }
        var request = new CreateCustomMap
        {
            id = _id,
            name = name,
            desc = inputDesc.Text,
            mode = _modes[dropModes.Value],
            size = Sizes[dropSize.Value],
            duration = _durations[dropDuration.Value],
        };
        WorldClient.Get().Ask<CreateCustomMap.Result>(request, result => HandleSaved(name, result.mapID), withLoading: true);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        dropModes.Changed.Add(_ => ExplainMode());
        dropSize.Options = Array.ConvertAll(Sizes, size => Label(size, $"{size}x{size}"));
    }

    private void HandleSaved(string name, long mapID)
    {
        if (_id == 0)
            _id = mapID; // where its room cannot be entered the dialog stays, and OK must not make a second map
        dropModes.Interactable = dropSize.Interactable = false;
        _callback?.Invoke();
        if (_join)
            Panel_CustomMode_Create.Build(name, _id);
        else
            GameManager.Get().ShowToast(LocalizerUtility.L("Popup_CustomMode_Saved")); // the dialog stays open
    }

    private static string Label(int value, string label) => value == Preset ? LocalizerUtility.L("Popup_CustomMode_Preset") : label;

    private void ExplainMode() => txtModeHelp.Text = LocalizerUtility.L($"ModeHelp_{_modes[dropModes.Value]}");

    private void Fill(TCustomMap map)
    {
        inputName.Text = map.name;
        inputDesc.Text = map.desc;
        _modes = [.. Modes.Union([map.mode])];
        _durations = [.. Durations.Union([map.duration])];
        dropModes.Options = Array.ConvertAll(_modes, ModeInfo.NameOf);
        dropDuration.Options = Array.ConvertAll(_durations, seconds => Label(seconds, Utility.ToPrettyFormat(seconds)));
        dropModes.Value = Array.IndexOf(_modes, map.mode);
        dropDuration.Value = Array.IndexOf(_durations, map.duration);
        dropSize.Value = 0;
        ExplainMode();
    }
}
