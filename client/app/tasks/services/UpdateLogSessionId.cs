namespace Korvo.Tasks;

using Korvo.Const;
using Korvo.Core;
using Korvo.Logging;

/// <summary>Puts a "-" in front of the log session's id if this is the testers' realm.</summary>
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
