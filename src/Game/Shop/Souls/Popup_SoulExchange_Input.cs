/*
 * Lets the player enter an amount of souls for one of two directions, works out what it brings and
 * hands both to the confirm popup. The terms come in through the long Initialize; after that, each
 * digit, point, delete or share ends in SetAmount, which writes the text and then works out the
 * result and the state of the exchange button. The amount has no field of its own: the text on
 * show is its only store, and Amount parses it back. OnUpdate adds the keyboard and the repeat of
 * a held delete key.
 */
using System.Globalization;
using Hubbub.Engine.Input;
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>How many souls the player gives, typed on keys of its own, and what they bring.</summary>
[PopupFolder("SoulExchange")]
public sealed class Popup_SoulExchange_Input : UIPopup_Base
{
    public const int TypeRedSoulToSuperSoul = 1,
        TypeSuperSoulToRedSoul = 2;

    /// <summary>
    /// OnClickToNum ignores a ninth digit after the point.
    /// </summary>
    private const int MaxFloatingPointCount = 8;
    private const string InitExchangeValue = "0",
        Unknown = "-";

    /// <summary>Nobody has more, and every sum with it is still exact.</summary>
    private const decimal LargestTyped = 999_999_999_999;

    private const float SecondsBeforeRepeat = 0.5f,
        SecondsBetweenRepeats = 0.1f;

    /// <summary>Always a number as players read it.</summary>
    public Text txtExchangeAmount = null!;

    public Icon imgRedSoul = null!,
        imgSuperSoul = null!;
    public Text txtMySuperSoul = null!,
        txtRedSoul = null!,
        textExchangeType = null!,
        txtResultWealthQuantity = null!,
        txtRemainExchangeCount = null!;

    /// <summary>One of them shows, by whether the amount can be exchanged.</summary>
    public GameObject buttonExchange = null!,
        imgExchangeDisable = null!;

    public Button button_Point = null!,
        buttonBack = null!;

    /// <summary>What belongs to one direction only.</summary>
    public GameObject[] redSoulActiveObjects = [],
        superSoulActiveObjects = [];

    /// <summary>So many souls are worth so many of the others; the third is the fee.</summary>
    public Text textWealthQuantityForExchange = null!,
        textWealthQuantityToExchange = null!,
        textWealthQuantityToExchange2 = null!;

    public Text textMaxExchangeQuantity = null!;

    private int exchangeType;
    private decimal redSoulPool,
        superSoulPool,
        exchangeFee,
        remainAmount;
    private long redSoulOnlyFree;
    private bool isBackButtonDown;
    private float backButtonDownTime;

    /// <summary>The delete key of the pad or of the keyboard was down in the last frame.</summary>
    private bool _wasDeleteHeld;

    private static decimal MySuperSouls => MyPlayer.Get()?.wallet.superSoul ?? 0;

    private bool GivesRedSouls => exchangeType == TypeRedSoulToSuperSoul;
    private decimal Amount => Read(txtExchangeAmount.Text);

    public override void Initialize()
    {
        base.Initialize();
        txtExchangeAmount.Text = InitExchangeValue;
        // 0 is neither direction, so GetResultwealthQuantity yields 0 until the other Initialize
        // brings the terms.
        exchangeType = 0;
        OnBackButtonUp();
    }

    /// <summary>The terms stay as they are now; in the end the server decides.</summary>
    public void Initialize(
        int exchangeType,
        decimal redSoulPool,
        decimal superSoulPool,
        decimal exchangeFee,
        decimal remainAmount,
        long redSoulOnlyFree
    )
    {
        // The fields come first, because GivesRedSouls, SetSoulValues and SetAmount below work
        // from them.
        this.exchangeType = exchangeType;
        this.redSoulPool = redSoulPool;
        this.superSoulPool = superSoulPool;
        this.exchangeFee = exchangeFee;
        this.remainAmount = remainAmount;
        this.redSoulOnlyFree = redSoulOnlyFree;
        txtMySuperSoul.Text = Utility.ToMoneyNum(MySuperSouls);
        txtRedSoul.Text = Utility.ToMoneyNum(redSoulOnlyFree);
        textExchangeType.Text = LocalizerUtility.L(GivesRedSouls ? "Popup_SoulExchange_6" : "Popup_SoulExchange_7");
        txtRemainExchangeCount.Text = LocalizerUtility.L("Popup_SoulExchange_9", Utility.ToMoneyNum(remainAmount));
        foreach (var part in redSoulActiveObjects)
            part.SetActive(GivesRedSouls);
        foreach (var part in superSoulActiveObjects)
            part.SetActive(!GivesRedSouls);
        // Red souls are given in whole numbers only, so the point key is dead in that direction;
        // OnClickToPoint checks it again for the keyboard.
        button_Point.Interactable = !GivesRedSouls;
        SetSoulValues();
        SetAmount(InitExchangeValue);
    }

    /// <param name="label">What stands on the key: a digit, or a share of all that can be exchanged, like "25%".</param>
    public void OnClickToNum(string label)
    {
        if (label.IndexOf('%') is >= 0 and var sign)
        {
            // With a maximum of 1,000, "25%" gives 1,000 * 25 / 100 = 250. A share that is no
            // whole number leaves the amount as it was.
            if (long.TryParse(label[..sign], CultureInfo.InvariantCulture, out var percent))
                SetAmount(Utility.ToMoneyNum(GetMaxExchangeValue() * percent / 100));
            return;
        }
        // NumberStyles.None lets only digits through, so a label with a sign, a point or a blank
        // changes nothing.
        if (!decimal.TryParse(label, NumberStyles.None, CultureInfo.InvariantCulture, out _))
            return;
        // Without a point the text is read and formatted anew, so "0" and "5" make "05", which
        // reads as 5. With a point it stays as typed, or a zero just typed at the end, as in
        // "1.0", might not survive formatting. "1.25" has 4 - 1 - 1 = 2 digits after the point.
        var typed = txtExchangeAmount.Text + label;
        var point = typed.IndexOf('.');
        if (point < 0 && Read(typed) <= LargestTyped)
            SetAmount(Utility.ToMoneyNum(Read(typed)));
        else if (point >= 0 && typed.Length - point - 1 <= MaxFloatingPointCount)
            SetAmount(typed);
    }

    public void OnClickToPoint()
    {
        // The text may end in the point for a while: "5." still reads as 5.
        if (!GivesRedSouls && !txtExchangeAmount.Text.Contains('.'))
            SetAmount(txtExchangeAmount.Text + ".");
    }

    public void OnClickToBack()
    {
        // The text must not be empty here. "1,234" is cut to "1,23", which reads as 123 and is
        // grouped anew; "5" is cut to nothing, which reads as 0, so a zero takes its place.
        var rest = txtExchangeAmount.Text[..^1];
        SetAmount(rest.Contains('.') ? rest : Utility.ToMoneyNum(Read(rest)));
    }

    public void OnBackButtonDown()
    {
        isBackButtonDown = true;
        backButtonDownTime = 0;
    }

    public void OnBackButtonUp()
    {
        isBackButtonDown = false;
        backButtonDownTime = 0;
    }

    public void OnClickToMax() => SetAmount(Utility.ToMoneyNum(GetMaxExchangeValue()));

    public void OnClickToExchange()
    {
        GameManager.Get().PlayClick_Default();
        var (given, got) = GivesRedSouls ? (imgRedSoul, imgSuperSoul) : (imgSuperSoul, imgRedSoul);
        // The halves come from the same text that the confirm popup shows, so what the player sees
        // is what is sent.
        Utility.DecimalToHighLow(Amount, out var high, out var low);
        GameManager
            .Get()
            .SpawnPopup_Normal<Popup_SoulExchange_Confirm>()
            .Initialize(exchangeType, (given.Shape, txtExchangeAmount.Text), (got.Shape, txtResultWealthQuantity.Text), high, low);
        Hide();
    }

    protected override void OnUpdate()
    {
        var hasKeyboard = GameManager.Get().GetPopup<UIPopup_Base>() == this;
        if (hasKeyboard)
            ReadKeyboard();
        // The key on the pad counts even while another popup has the keyboard; Backspace doesn't.
        FollowDeleteKey(buttonBack.IsPressed || hasKeyboard && Inputs.IsHeld(Key.Backspace));
        RepeatDelete();
    }

    private void ReadKeyboard()
    {
        // Relies on the ten digit keys following one another in Key.
        for (var digit = 0; digit <= 9; digit++)
            if (Inputs.IsPressed(Key.Digit0 + digit))
                OnClickToNum($"{digit}");
        if (Host.Current.Input.IsTyped(Key.Period))
            OnClickToPoint();
        if (Inputs.IsPressed(Key.Backspace))
            OnClickToBack();
    }

    /// <summary>
    /// Turns the state of each frame into one down and one up. Calling OnBackButtonDown in every
    /// frame would reset the timer, and the repeat would never begin. Losing the keyboard while
    /// Backspace is held counts as letting go.
    /// </summary>
    private void FollowDeleteKey(bool isHeld)
    {
        if (isHeld && !_wasDeleteHeld)
            OnBackButtonDown();
        else if (!isHeld && _wasDeleteHeld)
            OnBackButtonUp();
        _wasDeleteHeld = isHeld;
    }

    private void RepeatDelete()
    {
        if (!isBackButtonDown)
            return;
        backButtonDownTime += Time.Delta;
        if (backButtonDownTime <= SecondsBeforeRepeat)
            return;
        // Taking off the interval instead of starting from 0 makes later repeats come faster than
        // the first: at 0.52 s one character goes and the timer falls to 0.42, so the next goes
        // about 0.1 s later. A frame deletes one character at most.
        backButtonDownTime -= SecondsBetweenRepeats;
        OnClickToBack();
    }

    /// <summary>
    /// Empty or unreadable text counts as 0, and so does a negative number, since no sign is
    /// allowed. The comma groups and the point divides whatever the culture of the machine, so text
    /// put into the amount has to be written that way.
    /// </summary>
    private static decimal Read(string text) =>
        decimal.TryParse(text, NumberStyles.AllowThousands | NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out var amount)
            ? amount
            : 0;

    private void SetAmount(string text)
    {
        txtExchangeAmount.Text = text;
        SetBtnExchangeAndTxtQuantity();
    }

    private decimal GetResultwealthQuantity(decimal amount)
    {
        // An empty pool has no price, so nothing is worked out from it.
        if (redSoulPool <= 0 || superSoulPool <= 0)
            return 0;
        return exchangeType switch
        {
            TypeRedSoulToSuperSoul => OrZero(() => SoulPrice.ToSuperSouls(amount, redSoulPool, superSoulPool, exchangeFee)),
            TypeSuperSoulToRedSoul => OrZero(() => SoulPrice.ToRedSouls(amount, redSoulPool, superSoulPool)),
            _ => 0,
        };
    }

    /// <summary>
    /// Super souls are limited by the wallet alone. Red souls are limited by the free ones and by
    /// what remains to be handed out, turned back into red souls before the fee: with 10 remaining,
    /// pools of 3,000 and 100 and a fee of 0.25, that is 10 * 30 / 0.75 = 400. An empty super soul
    /// pool or a fee of 1 divides by zero, and OrZero makes that 0.
    /// </summary>
    private decimal GetMaxExchangeValue()
    {
        if (!GivesRedSouls)
            return MySuperSouls;
        return Math.Min(redSoulOnlyFree, OrZero(() => decimal.Truncate(remainAmount * (redSoulPool / superSoulPool) / (1 - exchangeFee))));
    }

    /// <summary>Nothing can be exchanged on terms that divide by zero or are too large to work out.</summary>
    private static decimal OrZero(Func<decimal> calculate)
    {
        try
        {
            // The calculation comes as a delegate so that it runs inside the try.
            // DivideByZeroException and OverflowException are both ArithmeticExceptions; others
            // pass through. A negative outcome becomes 0 as well.
            return Math.Max(0, calculate());
        }
        catch (ArithmeticException)
        {
            return 0;
        }
    }

    private void SetBtnExchangeAndTxtQuantity()
    {
        var amount = Amount;
        // Super souls must reach their minimum and also bring at least one red soul; for red souls
        // the minimum is enough. Either way the amount may not exceed the maximum, which is worked
        // out anew each time.
        var result = GetResultwealthQuantity(amount);
        var isEnough =
            exchangeType == TypeSuperSoulToRedSoul
                ? amount >= GameData.Get().GetSoulExchangeSuperSoulMinAmount() && result >= 1
                : amount >= GameData.Get().GetSoulExchangeRedSoulMinAmount();
        var isAllowed = isEnough && amount <= GetMaxExchangeValue();
        buttonExchange.SetActive(isAllowed);
        imgExchangeDisable.SetActive(!isAllowed);
        txtResultWealthQuantity.Text = Utility.ToMoneyNum(result);
    }

    private void SetSoulValues()
    {
        // With pools of 3,000 and 100 the price is 30. Giving red souls then reads as 30 for 0.75
        // with a fee of 0.25; giving super souls reads as 1 for 30.
        var price = superSoulPool > 0 ? Utility.ToMoneyNum(redSoulPool / superSoulPool) : Unknown;
        textWealthQuantityForExchange.Text = GivesRedSouls ? price : "1";
        textWealthQuantityToExchange.Text = GivesRedSouls ? Utility.ToMoneyNum(1 - exchangeFee) : price;
        textWealthQuantityToExchange2.Text = GivesRedSouls ? Utility.ToMoneyNum(exchangeFee) : "1";
        // What the largest possible amount would bring, not that amount itself.
        textMaxExchangeQuantity.Text = Utility.ToMoneyNum(GetResultwealthQuantity(GetMaxExchangeValue()));
    }
}
