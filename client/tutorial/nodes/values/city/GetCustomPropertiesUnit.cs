namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>Returns a value that is stored under a name in the player's account on the server.</summary>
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
        CreateInjectedOutput("Value", flow => _accountInfoStorage.GetValue(flow.GetValue(Key), ""));
    }
}
