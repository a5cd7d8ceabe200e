namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Settings.Content;

/// <summary>A currency that a chest or a battle may give, and how much of it.</summary>
public sealed class PlayerChanceCurrency : PlayerCurrency
{
    public PlayerChanceCurrency(
        CurrencyTemplateDto config, ChanceShortItemDto chance, InventoryItemDto itemDto,
        Formulas formulas, PlayerLimits playerLimits, ItemHelper itemHelper, ItemFactory itemFactory, SpecialReactiveProperty<ClientConfigs> clientConfigs)
        : base(config, itemDto, chance.MinCount, false, formulas, playerLimits, itemHelper, itemFactory, clientConfigs) => Update(chance);

    /// <summary>Per cent.</summary>
    public float DropChance { get; private set; }
    public int MinCount { get; private set; }
    public int MaxCount { get; private set; }

    public List<int> MinMaxCount => [MinCount, MaxCount];
    public string MinMaxCountString => IsMinEqualMax ? $"{MinCount}" : $"{MinCount} - {MaxCount}";
    public string MinMaxCountShortString => IsMinEqualMax ? $"{MinCount}" : $"{MinCount}-{MaxCount}";
    public bool ShowCount => !IsMinEqualMax || MinCount > 1;
    public override bool IsMinEqualMax => MinCount == MaxCount;
    public override bool IsShowMinCount => MinCount >= 2 || !IsMinEqualMax;

    public override void Update(ChanceShortItemDto dto) =>
        (DropChance, MinCount, MaxCount) = (MathF.Round(dto.DropChance * 100), dto.MinCount, dto.MaxCount);

    public sealed class FactoryChance : Factory<CurrencyTemplateDto, ChanceShortItemDto, InventoryItemDto, PlayerChanceCurrency>;
}
