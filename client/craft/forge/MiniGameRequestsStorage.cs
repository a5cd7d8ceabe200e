namespace Korvo.MiniGame;

using Korvo.Core.DataProvider;

/// <summary>The recipes that the player can craft by hand now.</summary>
[DataRoot(nameof(MiniGameRequestsStorage))]
public sealed class MiniGameRequestsStorage(MiniGameRequestEntity.Factory factory)
{
    readonly Dictionary<string, MiniGameRequestEntity> _offers = [];

    public event Action OnUpdated;

    public void UpdateData(MinigameStartModel newData)
    {
        _offers.Clear();
        // Ignores repeated ids.
        var offers = (newData.Minigames ?? []).DistinctBy(offer => offer.Uuid);
        foreach (var offer in offers)
        {
            if (offer.TemplateId != null)
                _offers[offer.TemplateId] = factory.Create(offer);
        }
        OnUpdated?.Invoke();
    }

    /// <summary>Returns null if there is no offer for the recipe.</summary>
    public MiniGameRequestEntity TryGetData(string templateId) => _offers.GetValueOrDefault(templateId);
}
