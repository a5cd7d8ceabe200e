/*
 * Holds the input fields of a clan form, converts them to and from clan data, and guards against
 * empty required fields. The owner calls Prepare on each show, then Fill or Clear, and on
 * submission MarkEmptyFields before Read. MarkEmptyFields gives the empty fields a shared list.
 * Each field removes itself from it once filled and raises a message, and when the list is empty
 * the button is enabled again. StopWaiting ends the subscription to that message and must run when
 * the form is hidden.
 */
namespace Korvo.UI;

using System.Globalization;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Remote;
using Korvo.UI.LocalizationCompoponents;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The form for creating or editing a clan. If the player submits it with empty required fields, they are marked, and
/// the button is disabled until they are filled.
/// </summary>
public sealed class ClanForm : Component
{
    [Authored("language")]
    Dropdown _language;

    [Authored("title")]
    TextField _name;

    [Authored("description")]
    TextField _description;

    [Authored("conditions")]
    TextField _inviteConditions;

    [Authored("open")]
    Toggle _freeEnter;

    [Authored("power")]
    TextField _minimalPower;

    [Authored("tagged")]
    TextField _tag;

    [Authored("descriptionCount")]
    UniversalTextComponent _descriptionCounter;

    [Authored("conditionsCount")]
    UniversalTextComponent _conditionsCounter;

    [Authored("required")]
    List<InputItem> _required = [];

    [Authored("button")]
    Button _button;

    [Authored("warning")]
    SceneObject _warningTooltip;

    UIMessenger _uiMessenger;
    /// <summary>
    /// The subscription that waits for the empty fields; null while the form is not waiting.
    /// </summary>
    IDisposable _waiting;

    [Inject]
    void Construct(UIMessenger uiMessenger) => _uiMessenger = uiMessenger;

    protected override void Created()
    {
        _minimalPower.AllowOnlyDigits();
        _description.ShowLength(_descriptionCounter);
        _inviteConditions.ShowLength(_conditionsCounter);
    }

    protected override void Destroyed() => StopWaiting();

    /// <summary>
    /// Builds the language list before a value is selected in it. It also removes the marks and
    /// enables the button, in case the form was hidden while fields were still missing.
    /// </summary>
    public void Prepare()
    {
        _language.SetLanguages();
        ResetWarningTooltips();
    }

    /// <summary>Stops waiting for the empty fields to be filled.</summary>
    public void StopWaiting()
    {
        _waiting?.Dispose();
        _waiting = null;
    }

    // ---- field values ----

    public void Clear()
    {
        // The index refers to the list built by Prepare. A language that SelectLanguage added
        // stands at the end, so it does not shift the others.
        _language.Value = Localization.GetCurrentLanguageIndexFromSortedDictionary();
        foreach (var field in (TextField[])[_name, _description, _inviteConditions, _minimalPower, _tag])
            field.Text = "";
        _freeEnter.IsOn = false;
    }

    public void Fill(
        string name,
        string tag,
        string language,
        string description,
        string inviteConditions,
        int minimalPower,
        bool autoJoin
    )
    {
        _language.SelectLanguage(language);
        _name.Text = name;
        _tag.Text = tag;
        _description.Text = description;
        _inviteConditions.Text = inviteConditions;
        // No minimum is shown as an empty field, and GetNumber turns an empty field back into 0. A
        // power of 1500 becomes "1500" and is read as 1500.
        _minimalPower.Text = minimalPower == 0 ? "" : minimalPower.ToString(CultureInfo.InvariantCulture);
        _freeEnter.IsOn = autoJoin;
    }

    /// <summary>
    /// The description field is sent as PrivateDesc and the conditions field as Desc. Callers of
    /// Fill must pass them the same way round, or saving would swap the two texts. The tag is sent
    /// in capitals, so "abc" becomes "ABC".
    /// </summary>
    public ClanCreateModel Read(string accountId, ClanHeraldicDto crest) =>
        new()
        {
            AccountId = accountId,
            FullName = _name.Text,
            ShortName = _tag.Text.ToUpperInvariant(),
            Language = _language.GetSelectedLanguage(),
            Crest = crest,
            MinimalPower = _minimalPower.GetNumber(),
            AutoJoin = _freeEnter.IsOn,
            Desc = _inviteConditions.Text,
            PrivateDesc = _description.Text,
        };

    // ---- empty required fields ----

    public void ResetWarningTooltips()
    {
        foreach (var item in _required)
            Unmark(item);
        ShowWarning(isShown: false);
    }

    /// <summary>Marks the required fields that are empty, and disables the button until they are filled.</summary>
    /// <returns>True if there are any.</returns>
    public bool MarkEmptyFields()
    {
        // FindAll makes a new list, so removing filled fields from it later leaves _required
        // intact.
        var missing = _required.FindAll(item => item.IsEmpty);
        if (missing.Count == 0)
            return false;

        foreach (var item in missing)
        {
            item.Mark(isMissing: true);
            // The field stores its handler, so that Unmark can remove it.
            item.OnInputValueChanged = _ => OnInputFieldCheck(item, missing);
        }
        SubscribeOnEmptyFields(missing);
        return true;
    }

    /// <summary>Disables the button, and enables it again when all these fields are filled.</summary>
    void SubscribeOnEmptyFields(List<InputItem> missing)
    {
        ShowWarning(isShown: true);
        foreach (var item in missing)
            item.InputField.Changed += item.OnInputValueChanged;
        // An earlier wait is ended first, so that one subscription at most is active for this
        // form.
        StopWaiting();
        _waiting = _uiMessenger.Subscribe(INPUT_WARNING_TRIGGERED, _ => OnEmptyFieldTriggered(missing));
    }

    /// <summary>
    /// Runs on each change of a marked field. With name and tag missing, filling the name leaves
    /// one entry and the button stays disabled; filling the tag leaves none, and the button is
    /// enabled.
    /// </summary>
    void OnInputFieldCheck(InputItem item, List<InputItem> missing)
    {
        if (item.IsEmpty)
            return;

        Unmark(item);
        // The item must be removed before the message is raised, because the receiver counts what
        // is left.
        missing.Remove(item);
        _uiMessenger.Raise(INPUT_WARNING_TRIGGERED);
    }

    /// <summary>
    /// The other clan form uses the same message, so this also runs for fields that are not in this
    /// list. The count of the form's own list decides.
    /// </summary>
    void OnEmptyFieldTriggered(List<InputItem> missing)
    {
        if (missing.Count > 0)
            return;

        StopWaiting();
        ShowWarning(isShown: false);
    }

    static void Unmark(InputItem item)
    {
        item.Mark(isMissing: false);
        // The handler must be removed before its reference is cleared. For an item that was never
        // marked it is null, and removing null does nothing.
        item.InputField.Changed -= item.OnInputValueChanged;
        item.OnInputValueChanged = null;
    }

    void ShowWarning(bool isShown)
    {
        _warningTooltip.SetActive(isShown);
        _button.Interactable = !isShown;
    }
}
