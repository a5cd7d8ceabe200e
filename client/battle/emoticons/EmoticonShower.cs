/*
 * Plays emoticons strictly one at a time. Show loads the template through the menu's loader, Play
 * fades the graphic in, the end of its clip calls Hide, and the end of the fade-out calls
 * ShowNext, which takes the next emoticon from the queue. _isShowing covers this whole cycle
 * including the load, while _currentEmoticonSkeleton is set only once Play has a graphic. Between
 * showings the graphics are deactivated and kept for reuse until DestroyEmoticons.
 */
namespace Korvo.Battle.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>Shows one player's emoticons one after another. While a spell is selected, they are less opaque.</summary>
public sealed class EmoticonShower : Component
{
    const float FadeSeconds = 0.25f;
    const float _onSpellSelectedAlpha = 0.8f;

    [Authored]
    EmoticonsMenu _emoticonsMenu;

    /// <summary>The clip to play; empty for the first clip of the emoticon.</summary>
    string _startingAnimation = "";

    /// <summary>The emoticons that have been created, by the asset ids of their templates.</summary>
    readonly Dictionary<string, AnimatedGraphic> _cachedEmoticons = [];

    readonly Queue<ItemEmoticon> _queueToShow = [];
    CacheDataController _cacheDataController;

    /// <summary>The emoticon on the screen, or null.</summary>
    AnimatedGraphic _currentEmoticonSkeleton;
    Tween _showAnim;
    Tween _hideAnim;
    bool _isSpellSelected;
    bool _isShowing;

    float TargetAlpha => _isSpellSelected ? _onSpellSelectedAlpha : 1;

    [Inject]
    void Construct(CacheDataController cacheDataController) => _cacheDataController = cacheDataController;

    public void Show(ItemEmoticon emoticon)
    {
        if (_isShowing)
        {
            _queueToShow.Enqueue(emoticon);
            return;
        }

        // Set before the load, because Load can call back at once, and because an emoticon that
        // arrives during the load must be queued.
        _isShowing = true;
        _emoticonsMenu.Loader.Load(
            emoticon.AnimationAsset,
            template => Play(emoticon.AnimationAsset.AssetId, template),
            onLoadFailed: ShowNext
        );
    }

    public void ClearQueue() => _queueToShow.Clear();

    public void DestroyEmoticons()
    {
        StopFades();
        ClearQueue();
        foreach (var emoticon in _cachedEmoticons.Values)
            emoticon.Object.OrNull()?.Destroy();
        _cachedEmoticons.Clear();
        _currentEmoticonSkeleton = null;
        _isShowing = false;
    }

    protected override void OnEnabled()
    {
        // Reads the current value first, because the selection may have changed while this
        // component was disabled and not subscribed.
        OnSpellSelected(name: null, _cacheDataController.GetData(UIConst.SELECTED_SPELL_CACHE_NAME));
        _cacheDataController.SubscribeOnUpdate(UIConst.SELECTED_SPELL_CACHE_NAME, OnSpellSelected);
    }

    protected override void OnDisabled()
    {
        _cacheDataController.UnsubscribeOnUpdate(UIConst.SELECTED_SPELL_CACHE_NAME, OnSpellSelected);
        StopFades();
    }

    void Play(string assetId, Template template)
    {
        if (!IsActiveAndEnabled) // The battle ended while the emoticon was loading.
        {
            _isShowing = false;
            return;
        }
        // One instance per asset is enough, even for repeated emoticons, because only one is shown
        // at a time.
        if (!_cachedEmoticons.TryGetValue(assetId, out var emoticon))
        {
            emoticon = template.Instantiate(new(Transform)).GetComponent<AnimatedGraphic>();
            _cachedEmoticons[assetId] = emoticon;
        }
        _currentEmoticonSkeleton = emoticon;
        emoticon.Object.SetActive(true);
        emoticon.Play(_startingAnimation);
        emoticon.Complete += Hide; // Play has removed all earlier handlers.
        emoticon.Alpha = 0;
        _showAnim = Fade(emoticon, TargetAlpha);
    }

    void Hide()
    {
        var emoticon = _currentEmoticonSkeleton;
        // If the clip is shorter than FadeSeconds, the fade-in is still running here and would
        // work against the fade to 0.
        StopFades();
        _hideAnim = Fade(emoticon, 0)
            .OnComplete(() =>
            {
                emoticon.Object.SetActive(false);
                ShowNext();
            });
    }

    void ShowNext()
    {
        _currentEmoticonSkeleton = null;
        // Must be reset before Show, which would otherwise put the emoticon back into the queue
        // and start nothing.
        _isShowing = false;
        if (_queueToShow.TryDequeue(out var next))
            Show(next);
    }

    void OnSpellSelected(string name, object spell)
    {
        _isSpellSelected = spell != null;
        // Without a graphic, storing the flag is enough, because Play reads TargetAlpha later.
        // During a fade-out, a new fade to 0.8 or 1 would work against it.
        if (!_currentEmoticonSkeleton || _hideAnim is { IsPlaying: true })
            return;
        _showAnim?.Kill();
        _showAnim = Fade(_currentEmoticonSkeleton, TargetAlpha);
    }

    static Motion Fade(AnimatedGraphic emoticon, float alpha) =>
        Tween
            .To(() => emoticon.Alpha, value => emoticon.Alpha = value, alpha, FadeSeconds)
            .Unscaled()
            .OwnedBy(emoticon);

    void StopFades()
    {
        _showAnim?.Kill();
        _hideAnim?.Kill();
    }
}
