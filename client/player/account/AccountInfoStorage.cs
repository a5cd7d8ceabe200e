namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Net;
using Korvo.Remote;

/// <summary>
/// Small facts that belong to the account, not to the device: the server keeps them, and sends them with each state.
/// </summary>
public sealed class AccountInfoStorage(RemoteCommunication remoteCommunication)
{
    public Dictionary<string, SpecialReactiveProperty<string>> AccountStorage { get; } = [];

    /// <summary>Keys that the record does not name keep their values.</summary>
    public void UpdateStorage(AccountInfoDTO dto)
    {
        foreach (var (key, value) in dto.customProperties)
            SetLocalValue(key, value);
    }

    public string GetValue(string key, string defaultValue) =>
        AccountStorage.TryGetValue(key, out var stored) ? stored.Value : defaultValue;

    public bool IsValueEquals(string key, string targteValue) =>
        AccountStorage.TryGetValue(key, out var stored) && stored.Value == targteValue;

    /// <summary>
    /// The new value holds here at once. If the server refuses it, the next state puts the old one back.
    /// </summary>
    public void SetValue(string key, string newValue, bool ignoreIfEquals)
    {
        if (ignoreIfEquals && !string.IsNullOrEmpty(newValue) && IsValueEquals(key, newValue))
            return;
        remoteCommunication.InvokeEvent(
            RemoteEventName.player_set_custom_prop,
            new PlayerSetCustomProperty { Key = key, Value = newValue }
        );
        SetLocalValue(key, newValue);
    }

    public void SetLocalValue(string key, string newValue)
    {
        if (AccountStorage.TryGetValue(key, out var stored))
            stored.Value = newValue;
        else
            AccountStorage.Add(key, new(newValue));
    }
}
