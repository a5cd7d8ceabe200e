/*
 * Takes a request as its input and returns the request's TargetId as the building.
 */
namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Game.ItemRequests;
using Korvo.Logging;

/// <summary>Returns the building to which a citizen's request belongs.</summary>
[Unused]
public sealed class GetCitizenRequestBuildingType : TutorialDataUnit
{
    ValueInput<ItemRequest> Request;

    protected override void Definition()
    {
        Request = ValueInput<ItemRequest>(nameof(Request));
        CreateInjectedOutput(
            "BuildingType",
            flow =>
            {
                var request = flow.GetValue(Request);
                if (request != null)
                    return request.TargetId;

                // A missing request does not stop the script: the error names the runner, and the
                // output falls back to an empty string.
                VantorLog.LogError(LogCategory.TUTORIAL, $"Tutor {flow.Runner.Name} Request is null");
                return "";
            }
        );
    }
}
