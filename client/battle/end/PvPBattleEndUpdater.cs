namespace Korvo.Battle;

using Korvo.Battle.Messenger;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.DTO;
using Korvo.Game.Ladder;
using Korvo.Game.Player;
using Korvo.Logging;

/// <summary>Adds the changes of the player's rating and league to the result of a rated battle.</summary>
public sealed class PvPBattleEndUpdater : IDisposable
{
    readonly BattleEnd _battleEnd;
    readonly LadderStorage _ladderStorage;
    readonly ItemFactory _itemFactory;
    readonly EloRatingItem.Factory _ratingFactory;
    readonly int _oldRating;
    readonly IDisposable _ratingSubscription;
    readonly CompositeDisposable _subscriptions = new();

    public PvPBattleEndUpdater(
        BattleMessenger battleMessenger,
        BattleEnd battleEnd,
        LadderStorage ladderStorage,
        GameMessenger gameMessenger,
        ItemFactory itemFactory,
        EloRatingItem.Factory ratingFactory
    )
    {
        _battleEnd = battleEnd;
        _ladderStorage = ladderStorage;
        _itemFactory = itemFactory;
        _ratingFactory = ratingFactory;
        _oldRating = ladderStorage.LadderPlayerData.Rating.Value;
        ladderStorage.LadderPlayerData.RatingBefore = null; // until the server sends it with the new rating

        // The new rating can arrive before or after the result.
        _ratingSubscription = ladderStorage.LadderPlayerData.Rating.OnlySubscribe(_ => OnRatingChanged());
        _subscriptions.Add(_ratingSubscription);
        _subscriptions.Add(battleMessenger.Subscribe<AdditionalBattleEndUpdate>(OnResultReceived));
        _subscriptions.Add(gameMessenger.Subscribe<PvPRewards>(OnTierChanged));
        _subscriptions.Add(gameMessenger.Subscribe<CalibrationEnd>(OnCalibrationEnded));
    }

    public void Dispose() => _subscriptions.Dispose();

    /// <summary>
    /// The rating before the battle; 0 if the player had none yet. The server's value differs from the client's if a new
    /// season has begun during the battle.
    /// </summary>
    int RatingStart => _oldRating == 0 ? 0 : _ladderStorage.LadderPlayerData.RatingBefore ?? _oldRating;

    /// <summary>
    /// Updates the result only after battles between players. After other battles, the new rating can be the initial
    /// rating of a new player.
    /// </summary>
    void OnRatingChanged()
    {
        if (_battleEnd.IsPvP)
            UpdateRating();
    }

    void OnResultReceived(AdditionalBattleEndUpdate signal)
    {
        if (signal.BattleResultModel.BattleType == BattleType.RATING_PVP)
            UpdateRating();
    }

    /// <summary>Adds the change of the rating to the rewards.</summary>
    void UpdateRating()
    {
        _battleEnd.RatingEnd = _ladderStorage.LadderPlayerData.Rating.Value;
        bool isChanged = _battleEnd.RatingEnd != RatingStart;
        if (!isChanged && _oldRating != 0)
            return; // Only a player without a rating also sees that nothing has changed.

        _ratingSubscription.Dispose(); // Ignores later changes, for example by a new season.
        var change = _ratingFactory.Create();
        change.RatingStart = RatingStart;
        change.BaseItemCount = _battleEnd.RatingEnd - RatingStart;
        _battleEnd.Rewards.Add(change);
    }

    void OnTierChanged(PvPRewards signal)
    {
        _battleEnd.IsShowTierChange = true;
        _battleEnd.PreviousTier = League(signal.PastTierId);
        _battleEnd.NextTier = League(signal.NewTierId);
        _battleEnd.RatingStart = RatingStart;
        _battleEnd.IsTierUp = signal.IsTierUp;
        _battleEnd.ChangeTierReward =
        [
            .. (signal.Rewards ?? []).Select(record => _itemFactory.GetItem(record)).Where(item => item != null),
        ];

        if (signal.IsTierUp)
            VantorLog.PrecreatedLogs.SendTierUp();
    }

    void OnCalibrationEnded(CalibrationEnd signal)
    {
        _battleEnd.IsCalibrationEnd = true;
        _battleEnd.IsShowTierChange = true;
        _battleEnd.IsCalibrationEarlyEnd = signal.EarlyEnd;
        _battleEnd.CalibratedTier = League(signal.CurrentTierId);
        _battleEnd.RatingEnd = (int)signal.CurrentEloRating;
    }

    LadderLeague League(string id) => _ladderStorage.LadderSeasonData.LadderLeagues.Find(league => league.Id == id);
}
