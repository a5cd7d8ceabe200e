/*
 * Updates the consent state first and then shows the form if it is required. Both steps lead to
 * Finish, the only place where the task completes.
 */
namespace Korvo.Tasks;

using Korvo.App;
using Korvo.Core;
using Korvo.Logging;

/// <summary>Shows the consent form for advertisements if the player's country requires it. Ignores errors.</summary>
public sealed class ShowGoogleConsentTask(GameMessenger gameMessenger, IConsentService consentService)
    : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        consentService.Update(error =>
        {
            if (error == null)
                consentService.ShowFormIfRequired(Finish);
            else
                Finish(error);
        });
    }

    /// <summary>
    /// Receives an error from either step, or null. An error is only logged, so a failed consent
    /// request does not stop the start.
    /// </summary>
    void Finish(ConsentError error)
    {
        if (error != null)
            VantorLog.LogError(LogCategory.INIT, $"Error on get android consent: ({error.Code}) {error.Message}");
        TaskComplete();
    }
}
