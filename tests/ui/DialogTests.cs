/*
 * Shows every form of the message box in a client that has only its interface, and checks what its
 * buttons and the Escape key answer. The callbacks append a word to _answer, so a test sees which
 * one ran and whether it ran twice. Two tests walk through the ExpectedAnswers table, while the
 * others cover errors, which wait for a later frame, and the handles that close a message. The
 * message box is reached through the static Instance, so a message left open is still there for
 * the next step of the same test.
 */
namespace Korvo.Tests.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.ErrorService;
using static Korvo.UI.DialogWindow;

/// <summary>The message box in all its forms.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class DialogTests : IDisposable
{
    const string Title = "message.warning";
    const string Text = "exit.text";

    /// <summary>
    /// The renderer is created before the constructor body runs, which passes it to the fixture.
    /// Its size is the same as the one reported to Device.
    /// </summary>
    readonly OffscreenUiRenderer _picture = new(1280, 720);
    readonly InterfaceFixture _fixture;
    /// <summary>
    /// Callbacks append instead of assigning, so an answer given twice would read "okok" and fail
    /// the comparison.
    /// </summary>
    string _answer = "";

    /// <summary>
    /// The fixture has to come first, because its constructor installs the content provider and
    /// creates the game that Step runs.
    /// </summary>
    public DialogTests()
    {
        _fixture = new(SourceContent.Provider, _picture);
        SourceContent.LoadTexts("en");
        SourceContent.LoadStyles();
        Device.ReportSize(1280, 720);
        _fixture.Step(3);
    }

    /// <summary>
    /// The game inside the fixture uses the renderer, so the fixture is disposed before it. The
    /// texts are global and are reset for the next test.
    /// </summary>
    public void Dispose()
    {
        _fixture.Dispose();
        _picture.Dispose();
        Localization.Reset();
    }

    void Ok() => _answer += "ok";

    void Cancel() => _answer += "cancel";

    void Close() => _answer += "close";

    /// <summary>
    /// Calls the method that belongs to the type, with callbacks that tell the buttons apart. A
    /// type without a case would show nothing, so a new type needs one here and a row in
    /// ExpectedAnswers.
    /// </summary>
    void Show(DialogType type)
    {
        switch (type)
        {
            case DialogType.Error:
                Instance.ShowError("", "error_server", Ok);
                break;
            case DialogType.Dialog:
                Instance.ShowDialog(Title, Text, Ok, Cancel);
                break;
            case DialogType.Message:
                Instance.ShowMessage(Title, Text, Ok);
                break;
            case DialogType.Cancel:
                Instance.ShowMessageWithCancel(Title, Text, Cancel);
                break;
            case DialogType.DialogYesNo:
                Instance.ShowDialogYesNo(Title, Text, Ok, Cancel);
                break;
            case DialogType.WithoutButtons:
                Instance.ShowMessageWithoutButtons(Title, Text);
                break;
#pragma warning disable CS0618 // It still works.
            // This form takes a number where the others take a text.
            case DialogType.Purchasing:
                Instance.ShowPurchasingMessage(Title, 1250, Ok, Cancel);
                break;
#pragma warning restore CS0618
            case DialogType.NotEnoughBankResources:
                Instance.ShowNotEnoughResourcesError(Title, Text, Ok, Cancel, "rubies");
                break;
            case DialogType.HardGameUpdate:
                Instance.ShowUpdateMessage(Title, Text, Ok);
                break;
            case DialogType.SoftGameUpdate:
                Instance.ShowSoftUpdateMessage(Title, Text, Ok, Cancel);
                break;
            case DialogType.Reroll:
                Instance.ShowRerollConfirmMessage(Title, Text, Ok, Cancel);
                break;
            case DialogType.PremiumPurchaseWarning:
                Instance.ShowPremiumWarningMessage(Title, Text, Ok, Cancel);
                break;
            case DialogType.ExitMiniGame:
                // The only form with a third callback, so that closing it differs from both cancel
                // and ok.
                Instance.ShowExitMiniGameWarningMessage(Title, Text, Ok, Cancel, Close);
                break;
        }
        // Four frames of 0.1 seconds let 0.4 seconds of game time pass before the message is used.
        _fixture.Step(4, 0.1);
    }

    /// <summary>
    /// Returns only what this press caused, or "" if nothing answered. The key is released before
    /// the frames run, so after the call it is no longer held, even if the test had pressed it
    /// earlier.
    /// </summary>
    string Press(Key key)
    {
        _answer = "";
        PlayerInput.PressKey(key);
        PlayerInput.ReleaseKey(key);
        _fixture.Step(2);
        return _answer;
    }

    /// <summary>The answers of the buttons, from left to right, and the answer of the Escape key.</summary>
    static readonly (DialogType Type, string Buttons, string Escape)[] ExpectedAnswers =
    [
        (DialogType.Error, "ok", "ok"),
        (DialogType.Dialog, "cancel ok", "cancel"),
        (DialogType.Message, "ok", "ok"),
        (DialogType.Cancel, "cancel", "cancel"),
        (DialogType.DialogYesNo, "cancel ok", "cancel"),
        (DialogType.WithoutButtons, "", ""),
        (DialogType.Purchasing, "cancel ok", "cancel"),
        (DialogType.NotEnoughBankResources, "cancel ok", "cancel"),
        (DialogType.HardGameUpdate, "ok", "ok"),
        (DialogType.SoftGameUpdate, "cancel ok", "cancel"),
        (DialogType.Reroll, "cancel ok", "cancel"),
        (DialogType.PremiumPurchaseWarning, "cancel ok", "cancel"),
        (DialogType.ExitMiniGame, "cancel ok close", "close"),
    ];

    [Fact]
    public void Each_dialog_type_has_its_buttons()
    {
        foreach (var (type, expectedAnswers, _) in ExpectedAnswers)
        {
            Show(type);
            SavePictureForPeople(type);

            var answers = new List<string>();
            // For WithoutButtons this is 0, so the loop is skipped and the joined answers are "",
            // as in the table.
            int buttonCount = FindAnswerButtons().Length;
            for (int i = 0; i < buttonCount; i++)
            {
                Show(type); // The last button may have closed it.
                _answer = "";
                // The buttons are looked up anew after each Show and clicked by index, so the
                // order in which they are found has to match the table. ExitMiniGame, for example,
                // gives "cancel", "ok" and "close" in three rounds.
                FindAnswerButtons()[i].Click();
                answers.Add(_answer);
                // HardGameUpdate answers "ok" and yet stays open, while the other types with
                // buttons close on any of them.
                Assert.Equal(CannotBeClosed(type), Instance.IsShowed);
            }
            // The type is on both sides only so that a failure names it.
            Assert.Equal((type, expectedAnswers), (type, string.Join(' ', answers)));
        }
        Assert.Empty(_fixture.Faults);
    }

    [Fact]
    public void Escape_answers_each_dialog_type_once()
    {
        foreach (var (type, _, expectedAnswer) in ExpectedAnswers)
        {
            Show(type);
            Assert.Equal((type, expectedAnswer), (type, Press(Key.Escape)));
            Assert.Equal(CannotBeClosed(type), Instance.IsShowed);
            Assert.Equal("", Press(Key.Escape)); // Even a message that stays open ignores a second press.
        }

        // A held key closes only one message.
        PlayerInput.PressKey(Key.Escape);
        // This frame sees Escape go down before the dialog is shown.
        _fixture.Step();
        Show(DialogType.Dialog);
        Assert.Equal("", Press(Key.Escape)); // It is still held, so this only repeats it.
        // The call before this one released the key, so this is a new press and it answers.
        Assert.Equal("cancel", Press(Key.Escape));
        Assert.Empty(_fixture.Faults);
    }

    /// <summary>
    /// Nothing compares these pictures. They are only saved for someone to look at.
    /// </summary>
    void SavePictureForPeople(DialogType type) =>
        _picture.Save(Path.Combine(SourceContent.Pictures, $"Dialog {type}.png"), background: Color.Parse("6F8F5A"));

    /// <summary>Whether the player cannot close a message of this type.</summary>
    static bool CannotBeClosed(DialogType type) => type is DialogType.WithoutButtons or DialogType.HardGameUpdate;

    /// <summary>All buttons, except for the one that copies the text.</summary>
    static Button[] FindAnswerButtons() =>
        [
            .. Instance
                .Object.GetComponentsInChildren<Button>()
                .Where(button => button.IsActiveAndEnabled && !IsCopyButton(button)),
        ];

    [Fact]
    public void Errors_appear_a_frame_later_with_a_copy_button_and_only_the_last_one_stays()
    {
        Error.ShowError("error_server", Ok);
        Error.ShowError("message.get_token_error", Cancel);
        // Both errors were reported without a frame in between, so neither is visible yet.
        Assert.False(IsAnyShowed);

        _fixture.Step(2);
        Assert.Contains(
            Instance.Object.GetComponentsInChildren<Label>(),
            l => l.Text.StartsWith("We couldn't sign you in")
        );
        Assert.Contains(
            Instance.Object.GetComponentsInChildren<Button>(),
            button => button.IsActiveAndEnabled && IsCopyButton(button)
        );

        // The first error does not appear after the last one.
        Assert.Equal("cancel", Press(Key.Escape));
        Assert.False(IsAnyShowed);
    }

    [Fact]
    public void A_failed_purchase_names_its_reason_if_there_is_one()
    {
        (string Error, string Text)[] cases =
        [
            (
                "error_still_buying",
                "The purchase didn't go through. Your last purchase is still going through. Please wait."
            ),
            ("message.error_purchasing_error", "The purchase didn't go through."),
        ];
        // No error is answered between the cases, so the second must replace the text of the
        // first, which is still open.
        foreach (var (error, text) in cases)
        {
            Error.ShowPurchaseError(error);
            _fixture.Step(2);
            // Trailing white space is ignored, so a gap left where the reason would stand does not
            // matter.
            Assert.Contains(Instance.Object.GetComponentsInChildren<Label>(), label => label.Text.TrimEnd() == text);
        }
    }

    [Fact]
    public void Dispose_closes_only_its_own_message_and_unanswered_errors_reappear()
    {
        // A question replaces the error, and a message replaces the question.
        var error = Error.ShowUntilAnswered("error_server", Ok);
        _fixture.Step(2);
        // Both of its callbacks are Ok, so an answer from the question could not be mistaken for
        // the "cancel" of the message.
        var question = Instance.ShowDialogYesNo(Title, Text, Ok, Ok);
        Instance.ShowMessageWithCancel(Title, Text, Cancel);

        question.Dispose();
        Assert.Equal("cancel", Press(Key.Escape)); // The message was still open, and only it can be cancelled.

        // The error is shown again, until it is disposed.
        Assert.True(IsAnyShowed);
        // Disposing the handle closes the error without an answer, and the frames that follow must
        // not bring it back.
        error.Dispose();
        _fixture.Step(2);
        Assert.False(IsAnyShowed);

        // An answered error does not reappear.
        Error.ShowUntilAnswered("error_server", Ok);
        _fixture.Step(2);
        // This time the error is answered instead of disposed, which also ends it for good.
        Assert.Equal("ok", Press(Key.Escape));
        Assert.False(IsAnyShowed);
    }

    /// <summary>Whether the button copies the text of the message.</summary>
    static bool IsCopyButton(Button button) =>
        button.Object.GetComponentsInChildren<Label>().Any(label => label.Text == "Copy");
}
