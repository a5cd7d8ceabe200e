/*
 * Reads a key and a value from the flow and passes both to the account storage. With
 * ignoreIfEquals set to false, the call does not ask the storage to skip a value that equals the
 * present one.
 */
namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>Stores a value under a name in the player's account on the server.</summary>
[Unused]
public sealed class SetCustomPropertiesUnit : TutorialUnit
{
    ValueInput<string> Key;
    ValueInput<string> Value;
    AccountInfoStorage _accountInfoStorage;

    [Inject]
    void Construct(AccountInfoStorage accountInfoStorage) => _accountInfoStorage = accountInfoStorage;

    protected override void Definition()
    {
        base.Definition();
        Key = ValueInput(nameof(Key), "");
        Value = ValueInput(nameof(Value), "");
    }

    protected override void InnerAction() =>
        _accountInfoStorage.SetValue(_flow.GetValue(Key), _flow.GetValue(Value), ignoreIfEquals: false);
}
