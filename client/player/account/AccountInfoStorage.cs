namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Net;
using Korvo.Remote;

/// <summary>
/// Small values that belong to the account, not to the device, such as what the player has already seen. The server
/// stores them, and sends them with each state.
/// </summary>
public sealed class AccountInfoStorage(RemoteCommunication remoteCommunication)
{
    public Dictionary<string, SpecialReactiveProperty<string>> AccountStorage { get; } = [];

    /// <summary>Updates the values that the record contains. Other values do not change.</summary>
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
    /// Sends the value to the server, and uses it without waiting for the reply. If the server refuses the value, the
    /// next state restores the old one.
    /// </summary>
    /// <param name="ignoreIfEquals">
    /// If true, does nothing if the same value is already stored. An empty value is always sent.
    /// </param>
    public void SetValue(string key, string newValue, bool ignoreIfEquals)
    {
        bool isStored = !string.IsNullOrEmpty(newValue) && IsValueEquals(key, newValue);
        if (ignoreIfEquals && isStored)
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
