namespace Korvo.Game.Shop;

using Korvo.Game.Player;

/// <summary>
/// The last offers that the player has received, so that each is logged only once. The list is stored in the player's
/// account on the server.
/// </summary>
public sealed class LastOffersListHelper(AccountInfoStorage accountInfoStorage)
{
    const int LAST_OFFERS_COUNT = 5;
    const string INFO_FIELD_NAME = "LastOffers";

    List<string> _lastOffers;

    List<string> LastOffers => _lastOffers ??= LoadOffers();

    public bool CheckOfferInList(string offerUid) => LastOffers.Contains(offerUid);

    public void AddOffer(string offerUid)
    {
        if (LastOffers.Count >= LAST_OFFERS_COUNT)
            LastOffers.RemoveAt(0);
        LastOffers.Add(offerUid);
        SaveOffers();
    }

    List<string> LoadOffers()
    {
        string stored = accountInfoStorage.GetValue(INFO_FIELD_NAME, "") ?? "";
        return [.. stored.Split(';', StringSplitOptions.RemoveEmptyEntries)];
    }

    public void SaveOffers() =>
        accountInfoStorage.SetValue(INFO_FIELD_NAME, string.Join(';', LastOffers), ignoreIfEquals: true);
}
