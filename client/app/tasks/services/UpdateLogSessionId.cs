namespace Korvo.Tasks;

using Korvo.Const;
using Korvo.Core;
using Korvo.Logging;

/// <summary>Adds a "-" to the id of the log session in the testers' realm.</summary>
public sealed class UpdateLogSessionId(GameMessenger gameMessenger, SpecialReactiveProperty<EnvironmentType> realmType)
    : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        if (realmType.Value == EnvironmentType.qa)
            QuibrelLog.UpdateSid("-" + QuibrelLog.GetSessionID);
        TaskComplete();
    }
}
