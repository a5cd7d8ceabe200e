namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

// For CarouselDataView: puts the elements of Children into cells, one after another. Elements are added and removed at
// both ends.
public abstract partial class CarouselLayoutCells
{
    (int Row, int Column) _firsElementGridPosition;
    (int Row, int Column) _lastElementGridPosition;

    /// <param name="by">1 or -1.</param>
    (int Row, int Column) Step((int Row, int Column) from, int by)
    {
        var (line, place) = IsVertical ? from : (from.Column, from.Row);
        place += by;
        if (place < 0)
        {
            line--;
            place = CellsInLine - 1;
        }
        else if (place >= CellsInLine)
        {
            line++;
            place = 0;
        }
        return IsVertical ? (line, place) : (place, line);
    }

    public override void AddToLast(RectTransform lastRect)
    {
        if (Children.Count == 0)
        {
            _firsElementGridPosition = default;
            _lastElementGridPosition = default;
        }
        else
        {
            _lastElementGridPosition = Step(_lastElementGridPosition, by: 1);
        }
        Children.Add(lastRect);
        PutIntoCell(lastRect, _lastElementGridPosition);
    }

    public override void AddToFirst(RectTransform firstRect)
    {
        // The first element is added with AddToLast.
        if (Children.Count == 0)
            return;
        _firsElementGridPosition = Step(_firsElementGridPosition, by: -1);
        Children.Insert(0, firstRect);
        PutIntoCell(firstRect, _firsElementGridPosition);
    }

    public override void RemoveFirst()
    {
        if (Children.Count == 0)
            return;
        _firsElementGridPosition = Step(_firsElementGridPosition, by: 1);
        Children.RemoveAt(0);
    }

    public override void RemoveLast()
    {
        if (Children.Count == 0)
            return;
        _lastElementGridPosition = Step(_lastElementGridPosition, by: -1);
        Children.RemoveAt(Children.Count - 1);
    }

    public override Vector2 GetMargin()
    {
        if (Children.Count == 0)
            return default;

        // Only the axis along which the list scrolls counts. On the other one, this can be less than what is covered.
        var steps = new Vector2(
            _lastElementGridPosition.Column - _firsElementGridPosition.Column,
            _lastElementGridPosition.Row - _firsElementGridPosition.Row
        );
        var coveredSize = _realElementSize + steps * Pitch;

        // The sign shows the direction.
        bool runsUpwards = Children[0].AnchoredPosition.Y < Children[^1].AnchoredPosition.Y;
        return runsUpwards ? -coveredSize : coveredSize;
    }
}
