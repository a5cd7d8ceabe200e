/*
 * Lets the player finish only while the toggle is on, and stores the toggle's state on the way out
 * through HandleBackButton. Scrolling is enabled only between the end of the show animation and
 * the start of the hide animation.
 */
namespace Korvo.UI;

using Korvo.App;
using Korvo.Const;
using Korvo.Engine;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Shows the rules of the chat. If the player does not accept them, the chat closes too.</summary>
public sealed class ChatRulesPopupView : BaseWindow
{
    [Authored("accept")]
    Toggle RulesToggle;

    [Authored("scroll")]
    ScrollView _scrollRect;

    [Authored("done")]
    Button _doneButton;

    IPrefsStorageController _prefsStorage;
    BackButton _backButton;

    [Inject]
    void Construct(IPrefsStorageController prefsStorage, BackButton backButton)
    {
        _prefsStorage = prefsStorage;
        _backButton = backButton;
    }

    protected override void Created()
    {
        base.Created();
        RulesToggle.Changed += isOn => _doneButton.Interactable = isOn;
        // Sets the button for the toggle's initial state, because the handler above runs only on
        // later changes.
        _doneButton.Interactable = RulesToggle.IsOn;
    }

    /// <summary>Acts like the back button, because <see cref="HandleBackButton"/> stores the answer.</summary>
    void Leave() => _backButton.Press(Name);

    public override bool HandleBackButton()
    {
        // Stores "True" or "False" on each exit, so leaving with the toggle off overwrites an
        // earlier "True".
        _prefsStorage.SaveString(PlayerPrefsConst.CHAT_RULES_PREF_NAME, $"{RulesToggle.IsOn}");
        // ChatScreenView only sets a flag on this event and goes back in its OnTransitionEnd, so
        // the event must be raised before this popup closes.
        if (!RulesToggle.IsOn)
            Raise(NEED_CLOSE_CHAT_SCREEN);
        return base.HandleBackButton();
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        _scrollRect.Enabled = false;
    }

    protected override void ShowAnimationComplete()
    {
        base.ShowAnimationComplete();
        _scrollRect.NormalizedPosition = new(0, 1); // the top
        _scrollRect.Enabled = true;
    }

    protected override void HideAnimationStart()
    {
        base.HideAnimationStart();
        _scrollRect.Enabled = false;
    }
}
