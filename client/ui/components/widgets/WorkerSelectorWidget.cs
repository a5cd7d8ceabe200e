namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.UI.LocalizationCompoponents;

/// <summary>Shows the message that the selected worker is busy.</summary>
[Unused]
public sealed class WorkerSelectorWidget : Component
{
    UniversalTextComponent _attentionLabel;

    public void ShowAlert() => _attentionLabel.SetText("worker_selector_widget.worker_busy_label".Translate());

    public void ClearAlert() => _attentionLabel.SetText("");
}
