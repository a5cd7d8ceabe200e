namespace Korvo.UI;

using Korvo.Game.Craft;

/// <summary>The data root "OfferStorage": the offers to improve the result of a craft for a price.</summary>
public sealed class OfferStorageSource(OfferStorage offerStorage) : DataSource<OfferStorage>(offerStorage);
