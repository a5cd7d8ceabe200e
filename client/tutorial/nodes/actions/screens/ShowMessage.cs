/*
 * Translates the key from its input and logs the text as an error under RESOURCE_SYSTEM, not under
 * TUTORIAL, so filter the log accordingly. For an unknown key, it asks for the key itself.
 */
namespace Korvo.Tutorial;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>Writes a text into the log.</summary>
[Unused]
public sealed class ShowMessage : TutorialUnit
{
    [RefersTo(RefersToAttribute.Text)]
    ValueInput<string> MessageLocalize1;

    protected override void Definition()
    {
        base.Definition();
        MessageLocalize1 = ValueInput(nameof(MessageLocalize1), "");
    }

    protected override void InnerAction() =>
        VantorLog.LogError(
            LogCategory.RESOURCE_SYSTEM,
            _flow.GetValue(MessageLocalize1).Translate(showUnfoundKey: true)
        );
}
