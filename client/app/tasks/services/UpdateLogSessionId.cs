namespace Korvo.Tasks;

using Korvo.Const;
using Korvo.Core;
using Korvo.Logging;

/// <summary>Marks the log session's id with a "-" if this is the testers' realm.</summary>
public sealed class UpdateLogSessionId(GameMessenger gameMessenger, SpecialReactiveProperty<EnvironmentType> realmType)
    : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        if (realmType.Value == EnvironmentType.qa)
        {
            string testersSessionId = "-" + QuibrelLog.GetSessionID;
            QuibrelLog.UpdateSid(testersSessionId);
        }
        TaskComplete();
    }
}
