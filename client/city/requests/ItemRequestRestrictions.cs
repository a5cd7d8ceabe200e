namespace Korvo.Game.ItemRequests;

/// <summary>
/// What a tutorial lets the player do with a citizen's request. While there is none, everything is allowed.
/// </summary>
[Unused]
public sealed class ItemRequestRestrictions
{
    public bool IsRejectAllowed;
    public bool IsPriceUpAllowed;
    public bool IsPriceLowAllowed;
    public bool IsSmallTalkAllowed;
    public bool IsChangeTargetItemAllowed;
    public bool IsSelectOtherRequestAllowed;
    public bool IsConfirmAllowed;
    public bool IsShowNextRequestAfterCompleteAllowed;
}
