namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Game.ItemRequests;
using Korvo.Logging;

/// <summary>The citizen who asks for something.</summary>
[Unused]
public sealed class GetCitizenRequestCitizenId : TutorialDataUnit
{
    ValueInput<ItemRequest> Request;

    protected override void Definition()
    {
        Request = ValueInput<ItemRequest>(nameof(Request));
        InjectedOutput(
            "CitizenId",
            flow =>
            {
                if (flow.GetValue(Request) is { } request)
                    return request.CitizenId;
                VantorLog.LogError(LogCategory.TUTORIAL, $"Tutor {flow.Runner.Name} Request is null");
                return "";
            }
        );
    }
}
