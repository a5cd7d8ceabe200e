/*
 * Takes a request as its input and returns the id of the citizen stored in it.
 */
namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Game.ItemRequests;
using Korvo.Logging;

/// <summary>Returns the id of the citizen who has made a request.</summary>
[Unused]
public sealed class GetCitizenRequestCitizenId : TutorialDataUnit
{
    ValueInput<ItemRequest> Request;

    protected override void Definition()
    {
        Request = ValueInput<ItemRequest>(nameof(Request));
        CreateInjectedOutput(
            "CitizenId",
            flow =>
            {
                var request = flow.GetValue(Request);
                if (request != null)
                    return request.CitizenId;

                // Without a request there is no citizen to name, so the runner is logged and the
                // script goes on with an empty string.
                VantorLog.LogError(LogCategory.TUTORIAL, $"Tutor {flow.Runner.Name} Request is null");
                return "";
            }
        );
    }
}
