namespace Korvo.MiniGame;

/// <summary>Which recipes the player may make by hand now.</summary>
public sealed class MiniGameRequestsStorage
{
    readonly Dictionary<string, MiniGameRequestEntity> _offers = [];

    public void UpdateData(MinigameStartModel newData)
    {
        _offers.Clear();
        foreach (var offer in newData.Minigames ?? []) _offers.TryAdd(offer.TemplateId, new(offer));
    }

    /// <summary>Null for a recipe without an offer.</summary>
    public MiniGameRequestEntity TryGetData(string templateId) => _offers.GetValueOrDefault(templateId);
}
