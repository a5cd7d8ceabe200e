/*
 * Fills one list when the component is created, and GetData then returns that same list for any
 * name. GetDataInfo describes its entries, whose only field is Value.
 */
namespace Korvo.DevTools;

using Korvo.Engine;
using Korvo.UI;

/// <summary>Provides a thousand entries of different heights, to test scrolling lists.</summary>
public sealed class CarouselTestViewModel : AbstractDataViewModel
{
    const int MaxLines = 3;

    int _maxValues = 1000;
    int _currentElementsCount;
    readonly List<CarouselTestObject> _dataList = [];

    protected override void Created()
    {
        // The upper bound of Next is exclusive, hence the + 1: each entry repeats its index on one
        // to three lines, so entry 7 may be two lines with a 7 on each.
        for (; _currentElementsCount < _maxValues; _currentElementsCount++)
            _dataList.Add(
                new()
                {
                    Value = string.Join(
                        '\n',
                        Enumerable.Repeat(_currentElementsCount, GameRandom.Source.Next(1, MaxLines + 1))
                    ),
                }
            );
        // Comes after the loop, so that whatever reacts to it finds the full list.
        InvokeInitAction();
        IsInited.Value = true;
    }

    public override Data GetDataInfo(string dataName) =>
        new()
        {
            Name = dataName,
            SubData = [new() { Name = "Value", Path = "Value" }],
            SubDataMap =
            {
                ["Value"] = new() { Name = "Value", Path = "Value" },
            },
        };

    public override object GetData(string dataName) => _dataList;

    public override string GetCacheName(string dataName) => "";

    public sealed class CarouselTestObject
    {
        public string Value;
    }
}
