namespace Korvo.Game.InGameEvents;

using System.Globalization;
using Korvo.App;
using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>
/// Decides when an offer's popup opens automatically. This depends on the number of game starts since the offer was
/// last shown. Usually, only one popup opens per game start. An offer that has waited too long is shown in any case.
/// </summary>
public sealed class ShowOfferLogic(IPrefsStorageController prefs, Lazy<Player> player) : IInitializable
{
    const string OFFERS_PLAYER_PREFS_NAME = "Offers";

    /// <summary>
    /// Only the last counters are loaded, so that those of ended offers disappear in the end. If there are many new
    /// offers, the counter of a running one also starts again.
    /// </summary>
    const int MaxLoadedOffers = 5;

    readonly OrderedDictionary<string, OfferLocalSetting> _offersData = [];

    /// <summary>Whether the popup of any offer has been shown since the game was started.</summary>
    bool _isHaveShowed;

    public void Initialize()
    {
        string[] pieces = prefs
            .GetString(OFFERS_PLAYER_PREFS_NAME, "")
            .Split(';', StringSplitOptions.RemoveEmptyEntries);

        // The last one comes first, so each start reverses the stored order.
        foreach (string piece in pieces.TakeLast(MaxLoadedOffers).Reverse())
        {
            if (
                piece.Split(':', StringSplitOptions.RemoveEmptyEntries) is [var key, var text, ..]
                && int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int count)
            )
                _offersData.TryAdd(key, new() { Counter = count });
        }
    }

    /// <summary>Increases the offer's counter. Only the first call after a game start has an effect.</summary>
    public void IncrementOrAddOffer(string offerKey, int startCounter)
    {
        if (string.IsNullOrEmpty(offerKey))
            return;

        bool isKnown = _offersData.TryGetValue(offerKey, out var offer);
        if (!isKnown)
        {
            offer = new() { Counter = startCounter };
            _offersData.Add(offerKey, offer);
        }
        else if (offer.IsUpdated)
            return;
        else
            offer.Counter++;
        offer.IsUpdated = true;
        Save();
    }

    public bool IsNeedShowOffer(string offerKey, int allowAutoOpenCount, int forceAutoOpenCount)
    {
        bool isTutorial = player.Value.AccountInfo.TutorialStep.Value is TutorialType.PreHard or TutorialType.Hard;
        if (isTutorial || string.IsNullOrEmpty(offerKey))
            return false;
        if (!_offersData.TryGetValue(offerKey, out var offer) || offer.IsShowed)
            return false;

        bool hasWaitedTooLong = offer.Counter >= forceAutoOpenCount;
        return hasWaitedTooLong || !_isHaveShowed && offer.Counter >= allowAutoOpenCount;
    }

    public void OfferShowed(string offerKey)
    {
        if (string.IsNullOrEmpty(offerKey) || !_offersData.TryGetValue(offerKey, out var offer))
            return;

        offer.Counter = 0;
        Save();
        offer.IsShowed = true;
        _isHaveShowed = true; // Until the next game start, other offers only open if they have waited too long.
    }

    void Save() =>
        prefs.SaveString(
            OFFERS_PLAYER_PREFS_NAME,
            string.Concat(
                _offersData.Select(entry =>
                    string.Create(CultureInfo.InvariantCulture, $"{entry.Key}:{entry.Value.Counter};")
                )
            )
        );

    sealed class OfferLocalSetting
    {
        public int Counter;

        /// <summary>Whether this game start has been counted.</summary>
        public bool IsUpdated;

        /// <summary>Whether the popup of this offer has been shown since the game was started.</summary>
        public bool IsShowed;
    }
}
