namespace Korvo.MiniGame;

using Korvo.Core.DataProvider;

/// <summary>Which recipes the player may make by hand now.</summary>
[DataRoot(nameof(MiniGameRequestsStorage))]
public sealed class MiniGameRequestsStorage(MiniGameRequestEntity.Factory factory)
{
    readonly Dictionary<string, MiniGameRequestEntity> _offers = [];

    public event Action OnUpdated;

    public void UpdateData(MinigameStartModel newData)
    {
        _offers.Clear();
        foreach (var offer in (newData.Minigames ?? []).DistinctBy(offer => offer.Uuid))
            if (offer.TemplateId != null)
                _offers[offer.TemplateId] = factory.Create(offer);
        OnUpdated?.Invoke();
    }

    /// <summary>Null for a recipe without an offer.</summary>
    public MiniGameRequestEntity TryGetData(string templateId) => _offers.GetValueOrDefault(templateId);
}
