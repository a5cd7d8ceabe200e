/*
 * Checks a flag in the preferences and, if it is not 1, loads a popup and waits for its
 * confirmation. Show fills the loaded popup with texts, and OnConfirmed saves the flag and
 * completes the task. The confirmation arrives as a UI message, so the popup and this task share
 * only the message's name.
 */
namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.UI;
using Korvo.UI.Screens;

/// <summary>Asks the player to accept the terms, once per installation.</summary>
public sealed class ShowGDPRTask(UIMessenger uiMessenger, GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    const string GDPR = "gdpr";
    const string GDPR_CONFIRM = "GDPRConfirm";
    const string PopupAddress = "GdprPopupView";

    public override void Start()
    {
        base.Start();
        if (Prefs.GetInt(GDPR) == 1)
        {
            TaskComplete();
            return;
        }
        // Subscribes before the popup is loaded, so that no confirmation can come too early.
        uiMessenger.Subscribe(GDPR_CONFIRM, OnConfirmed);
        ResourceManager
            .Instance.Instantiate(PopupAddress, new(GlobalCanvas.Instance.Transform))
            .AddToSelf()
            .OnLoadComplete += Show;
    }

    public override void Dispose()
    {
        base.Dispose();
        uiMessenger.Unsubscribe(GDPR_CONFIRM, OnConfirmed);
    }

    void Show(ResourceTask<SceneObject> task)
    {
        // Without the popup the player could not confirm, and the task would keep waiting, so it
        // fails.
        if (task.Handle.Status != ContentStatus.Succeeded)
        {
            TaskError(task.Handle.Exception.Message);
            return;
        }
        uiMessenger.Raise("GDPShowed");
        task.Handle.Result.GetComponent<GdprPopupView>()
            .SetData(
                "gdpr_title".Translate(),
                "gdpr_body_age".Translate(),
                "gdpr_body_privacy".Translate(),
                "gdpr_body_userAgreement".Translate()
            );
    }

    void OnConfirmed(UIMessage message)
    {
        // The flag is set before the task completes, so code that runs on completion already sees
        // it.
        Prefs.Set(GDPR, 1);
        TaskComplete();
        Prefs.Flush();
    }
}
