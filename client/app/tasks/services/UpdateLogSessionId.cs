namespace Korvo.Tasks;

using Korvo.Const;
using Korvo.Core;
using Korvo.Logging;

/// <summary>Marks the log of a tester's session.</summary>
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
