namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>What the server keeps for the client under a name.</summary>
[Unused]
public sealed class GetCustomPropertiesUnit : TutorialDataUnit
{
    ValueInput<string> Key;
    AccountInfoStorage _accountInfoStorage;

    [Inject]
    void Construct(AccountInfoStorage accountInfoStorage) => _accountInfoStorage = accountInfoStorage;

    protected override void Definition()
    {
        Key = ValueInput(nameof(Key), "");
        InjectedOutput("Value", flow => _accountInfoStorage.GetValue(flow.GetValue(Key), ""));
    }
}
