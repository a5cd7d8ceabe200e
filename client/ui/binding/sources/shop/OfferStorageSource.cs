namespace Korvo.UI;

using Korvo.Game.Craft;

/// <summary>"OfferStorage": the offers to craft on order.</summary>
public sealed class OfferStorageSource(OfferStorage offerStorage) : DataSource<OfferStorage>(offerStorage);
