namespace Korvo.Game.ItemRequests;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Core.Signals;
using Korvo.Logging;
using Korvo.Settings.Content;

/// <summary>The requests of citizens and buildings in the city, and the energy for changing their prices.</summary>
[DataRoot("ItemRequestsStorage")]
public sealed class ItemRequestsStorage(
    ItemRequest.Factory requestFactory,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    GameMessenger gameMessenger
)
{
    /// <summary>The requests, by the id of the citizen or the type of the building.</summary>
    readonly OrderedDictionary<string, ItemRequest> _createdRequests = [];
    PlayerCityRequestsClientView _requestData = new() { Requests = [] };

    public int CurrentEnergy => _requestData.Energy;
    public int EnergyMax => _requestData.EnergyMax;
    public float EnergyProgress => EnergyMax == 0 ? 0 : (float)CurrentEnergy / EnergyMax;

    [Unused]
    public List<int> EnergyProgressData => [CurrentEnergy, EnergyMax];
    public string EnergyProgressText => $"{CurrentEnergy}/{EnergyMax}";

    public IEnumerable<string> Uids => _createdRequests.Values.Select(request => request.Uid);

    public void UpdateData(PlayerCityRequestsClientView newData)
    {
        _requestData = newData ?? new();
        _requestData.Requests =
            _requestData.Requests?.FindAll(request => request is { TargetId: not null, CitizenId: not null }) ?? [];
        CreateRequests();
    }

    public ItemRequest GetItemRequest(string targetId) => _createdRequests.GetValueOrDefault(targetId ?? "");

    public ItemRequest GetFirstRequest() => _createdRequests.Values.FirstOrDefault();

    /// <summary>
    /// Returns the next or previous request in the server's order. After the last request, continues with the first
    /// one. If there is only one request, returns null for the next one, so the screen closes after the deal. For the
    /// previous one, returns the request itself, for which the screen shows no arrow.
    /// </summary>
    public ItemRequest GetNextOrPreviousItemRequest(string currentRequestUid, bool isNext)
    {
        var all = _requestData.Requests;
        int current = all.FindIndex(request => request.Uid == currentRequestUid);
        if (current < 0)
            return null;

        List<CityRequestClientView> candidates = [.. all[(current + 1)..], .. all[..current]];
        if (!isNext)
        {
            candidates.Reverse();
            candidates.Add(all[current]);
        }
        // Skips a second record of the same citizen, for which there is no request.
        var found = candidates.Find(record => GetItemRequest(record.TargetId)?.Uid == record.Uid);
        return GetItemRequest(found?.TargetId);
    }

    /// <summary>
    /// Creates all requests again, so the objects from before the update become invalid. Only uses the first request of
    /// each citizen or building.
    /// </summary>
    void CreateRequests()
    {
        _createdRequests.Clear();
        foreach (var record in _requestData.Requests)
        {
            if (_createdRequests.ContainsKey(record.TargetId))
                continue;

            var citizen = clientConfigs.Value?.GetCitizen(record.CitizenId);
            if (citizen == null)
            {
                VantorLog.LogError(
                    LogCategory.PLAYER_STATE,
                    $"Can't create Item request {record.Uid}. Citizen config {record.CitizenId} not found"
                );
                continue;
            }
            _createdRequests.Add(record.TargetId, requestFactory.Create(record, citizen));
            gameMessenger.RaiseEvent(new RequestCreatedSignal()); // For old requests, too.
        }
    }
}
