namespace Korvo.Game.ItemRequests;

/// <summary>
/// What a tutorial lets the player do with a citizen's request. While there is none, everything is allowed.
/// </summary>
public sealed class ItemRequestRestrictions
{
    public bool IsRejectAllowed,
        IsPriceUpAllowed,
        IsPriceLowAllowed,
        IsSmallTalkAllowed,
        IsChangeTargetItemAllowed,
        IsSelectOtherRequestAllowed,
        IsConfirmAllowed,
        IsShowNextRequestAfterCompleteAllowed;
}
