namespace Korvo.UI;

/// <summary>The comparisons that a rule of an <see cref="ObjectVisibleDataView"/> can make.</summary>
public enum ComparisonExpression
{
    Equal = 0,
    NotEqual = 1,
    LessThan = 2,
    LessThanOrEqual = 3,
    MoreThan = 4,
    MoreThanOrEqual = 5,
    IsNull = 6,
    NotNull = 7,
    MoreThen0AndLessOrEqualThan = 8,
    StringIsNullOrEmpty = 9,
    MoreThen0AndLessThan = 10,
}
