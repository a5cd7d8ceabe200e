namespace Korvo.Battle.UI;

using System.Numerics;
using Korvo.Battle.BattleUnit.Messenger;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Settings.Content;

// The icons of the unit's auras, on the side away from its enemies.
public sealed partial class BattleUnitIndicators
{
    const int MaxSpacedAuras = 3;
    const float AurasGap = 6;

    [Authored]
    Grid _statesGrid;

    [Authored]
    ContentReference _stateIcon;

    [Authored]
    Vector2 _statesSpacing;

    [Authored]
    Vector2 _statesSpacingOnAlotStates;

    /// <summary>
    /// Shown instead of the level while an ally protects the unit. The server lists this aura until the last ally has
    /// stopped protecting.
    /// </summary>
    [Authored]
    SceneObject _protectionBadge;

    /// <summary>
    /// The icons of the auras, by visual id. Includes icons that are still loading, so that they are released if the
    /// aura ends first.
    /// </summary>
    readonly Dictionary<string, ResourceTask<SceneObject>> _auras = [];

    SpecialReactiveProperty<ClientConfigs> _clientConfigs;

    float AurasHeight => _auras.Count == 0 ? 0 : _statesGrid.Object.Rect.Height;

    void ShowAura(UnitAuraDto aura)
    {
        if (aura.Tag == AuraTags.AllyProtection)
        {
            ShowProtection(isShown: true);
            return;
        }

        // Not by GetConfig, which would log a missing one again.
        var config = _clientConfigs.Value.AurasConfig.Auras.Find(x => x.Id == aura.Id);
        bool hasIcon = config is { IsIconDisabled: false } && config.Icon.IsContentReferenceCorrect();
        if (!hasIcon || _auras.ContainsKey(aura.Id))
            return;

        _auras[aura.Id] = ResourceManager.Instance.Instantiate(_stateIcon, new(_statesGrid.Transform));
        _auras[aura.Id].OnLoadComplete += task =>
            task.Handle.Result.OrNull()?.GetComponent<StateIcon>().LoadIcon(config.Icon, config.IconCooldown);
        UpdateAuraLayout();
    }

    /// <summary>Updates the ring around the icon, which fills while the aura runs out.</summary>
    void UpdateAura(OwnUnitAuraUpdateSignal signal)
    {
        float remainingPart = signal.LastTime;
        _auras
            .GetValueOrDefault(signal.AuraId ?? "")
            ?.Handle?.Result.OrNull()
            ?.GetComponent<StateIcon>()
            .SetProgress(1 - remainingPart);
    }

    void StopAura(BattleEntityAura aura)
    {
        if (aura.Tag == AuraTags.AllyProtection)
            ShowProtection(isShown: false);
        else
            HideAura(aura.VisualId);
    }

    void ShowProtection(bool isShown)
    {
        _protectionBadge.SetActive(isShown);
        ApplyStatus(_lastBattleStatus); // hides or shows the level
    }

    void HideAura(string id)
    {
        if (_auras.Remove(id ?? "", out var icon))
            icon.Release();
        UpdateAuraLayout();
    }

    void ClearAuras()
    {
        foreach (string id in _auras.Keys.ToArray())
            HideAura(id);
        _protectionBadge.SetActive(false); // The level stays as it is, because the whole panel disappears.
    }

    /// <summary>Anchors the icons so that their grid grows away from the unit.</summary>
    void AnchorAuras()
    {
        var rect = _statesGrid.Object.Rect;
        float x = SideAwayFromEnemies < 0 ? 0 : 1;
        rect.AnchorMin = new(x, 0);
        rect.AnchorMax = new(x, 0);
        rect.Pivot = new(1 - x, 1);
        rect.AnchoredPosition = AurasGap * new Vector2(SideAwayFromEnemies, -1);
    }

    void UpdateAuraLayout()
    {
        bool areFew = _auras.Count <= MaxSpacedAuras;
        _statesGrid.Align = areFew ? Align.LowerLeft : Align.LowerCenter;
        _statesGrid.Spacing = areFew ? _statesSpacing : _statesSpacingOnAlotStates;
    }
}
