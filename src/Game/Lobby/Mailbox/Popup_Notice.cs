using System.Globalization;
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>What is new in town, and where its players meet. A touch unfolds a notice.</summary>
public sealed class Popup_Notice : UIPopup_Base
{
    private const int News = 0;

    private static readonly string[] Titles = ["Popup_Notice", "Popup_Notice_Social", "Popup_Notice_Days"];

    public Toggle[] toggles = [];
    public Text txtHeader = null!;

    /// <summary>Stays hidden; each notice is a copy of it.</summary>
    public Button prefabNotice = null!;

    public Popup_Notice_Event_Attendance panelEventAttendance = null!;

    /// <summary>Says that there is nothing new.</summary>
    public GameObject objEmpty = null!;

    // Communities of one language
    public GameObject naverafe = null!,
        twitter = null!;

    private readonly List<GameObject> _noticeCells = [];

    public override void Initialize()
    {
        base.Initialize();
        contents!.SetActive(false);
        Choose(News);
        RequestGet();
    }

    public void OnClickToTab(int tab)
    {
        GameManager.Get().Play_Sub();
        Choose(tab);
    }

    /// <param name="page">The text that holds the address.</param>
    public void OnLink(string page)
    {
        GameManager.Get().PlayClick_Default();
        Device.Browse(LocalizerUtility.L(page));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        prefabNotice.SetActive(false);
        naverafe.SetActive(Device.Language == "Korean");
        twitter.SetActive(Device.Language == "Japanese");
    }

    private void RequestGet() =>
        WorldClient
            .Get()
            .SendPacket(
                new GetNotices(),
                reply =>
                {
                    if (reply?.Get<GetNotices.Result>() is { } result)
                        Show(result.notices, result.eventAttendance);
                    else
                        Hide();
                },
                withLoading: true
            );

    private void Choose(int tab)
    {
        foreach (var (i, toggle) in toggles.Index())
            toggle.SetWithoutNotify(i == tab);
        txtHeader.Text = LocalizerUtility.L(Titles[tab]);
        ShowTab(tab);
    }

    /// <param name="attendance">None while there is nothing for coming every day.</param>
    private void Show(List<TNotice> notices, ShowEventAttendance? attendance)
    {
        contents!.SetActive(true);
        toggles[^1].SetActive(attendance != null);
        if (attendance != null)
            panelEventAttendance.Initialize(attendance);
        objEmpty.SetActive(notices.Count == 0);
        foreach (var cell in _noticeCells)
            cell.Destroy();
        _noticeCells.Clear();
        foreach (var notice in notices)
            Add(notice);
    }

    /// <summary>The newest is open from the beginning.</summary>
    private void Add(TNotice notice)
    {
        var cell = prefabNotice.Clone(prefabNotice.Transform.Parent, active: true);
        var opened = cell.GameObject.Get("Opened")!;
        cell.Get<Text>("Name")!.Text = notice.name;
        cell.Get<Text>("CreatedAt")!.Text = Utility
            .FromSeconds(notice.createdAt)
            .ToLocalTime()
            .ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
        var text = cell.Get<Text>("Text")!;
        text.Text = notice.text;
        text.SetActive(notice.text != "");
        ShowPicture(cell.Get<Image>("NoticeImage")!, notice);
        cell.Clicked.Set(() =>
        {
            GameManager.Get().Play_Check();
            Turn();
        });
        opened.SetActive(false);
        if (_noticeCells.Count == 0)
            Turn();
        _noticeCells.Add(cell.GameObject);

        void Turn()
        {
            opened.SetActive(!opened.ActiveSelf);
            cell.Get<RotationUI>("arrow")!.RotationTarget();
        }
    }

    /// <summary>It comes from the web, or the game has it. Behind some of them is a page.</summary>
    private static void ShowPicture(Image image, TNotice notice)
    {
        image.SetActive(notice.imageURL != "");
        if (notice.imageURL == "")
            return;
        if (WebAddress.TryParse(notice.imageURL, out _))
            image.LoadImage(notice.imageURL);
        else
            image.Sprite = Utility.LoadResource<Engine.Rendering.Sprite>(notice.imageURL);
        image
            .GameObject.GetComponent<PointerTrigger>()!
            .Clicked.Set(_ =>
            {
                if (notice.linkURL == "")
                    return;
                GameManager.Get().Play_Check();
                Device.Browse(notice.linkURL);
            });
    }
}
