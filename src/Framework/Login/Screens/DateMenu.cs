/*
 * Fills three drop-down lists with years, months and days and reads a date back from what is
 * selected. The constructor fills the lists; afterwards the owner calls Update when a choice may
 * have changed, and the days are rebuilt only if year or month differ from the last ones. Years
 * and days are read from the items' text, months from their position, because month names depend
 * on the language. After Dispose the object must not be used.
 */
using System.Globalization;
using Veltrix.Ui;

namespace Veltrix.Accounts;

/// <summary>Three drop-down lists for choosing a date; the list of days follows the chosen month.</summary>
public class DateMenu
{
    /// <summary>Name of the child widget that shows an item's text, if the item doesn't show it itself.</summary>
    private const string TEXT_WIDGET = "TxtName";

    private const int MONTHS = 12;

    private readonly int mNumOfYear;
    private UIDropDown? mYears;
    private UIDropDown? mMonths;
    private UIDropDown? mDays;
    /// <summary>
    /// Both start at 0, which matches no month, so the first complete choice rebuilds the days.
    /// </summary>
    private int mPrvYearSelected;
    private int mPrvMonthSelected;

    public DateMenu(
        UI ui,
        UIDropDown yearMenu,
        UIDropDown monthMenu,
        UIDropDown daysMenu,
        UIWidget yearTemplate,
        UIWidget monthTemplate,
        UIWidget dayTemplate,
        int numOfYear)
    {
        mYears = yearMenu;
        mMonths = monthMenu;
        mDays = daysMenu;
        mNumOfYear = numOfYear;
        yearMenu._Menu._Template = yearTemplate;
        monthMenu._Menu._Template = monthTemplate;
        daysMenu._Menu._Template = dayTemplate;
        Fill();
    }

    /// <summary>The chosen date; null until year, month and day are chosen.</summary>
    public DateTime? pDate => GetYear() is { } year && GetMonth() is { } month && GetDay() is { } day
        ? new DateTime(year, month, Math.Min(day, DateTime.DaysInMonth(year, month)))
        : null;

    /// <summary>Clears the choice and closes the lists.</summary>
    public void Clear()
    {
        // The listed days and the remembered month stay, so choosing the same year and month again
        // rebuilds nothing.
        foreach (UIDropDown? menu in (ReadOnlySpan<UIDropDown?>)[mYears, mMonths, mDays])
        {
            menu!.pSelectedWidget = null;
            menu.pIsDropped = false;
        }
    }

    /// <summary>Lists the days of a month. The chosen day stays chosen, or becomes the month's last.</summary>
    public void AddDays(int year, int month, int day)
    {
        int count = DateTime.DaysInMonth(year, month);
        // This removes the selected item too, which is why the chosen day comes in as an argument
        // that Update has read beforehand.
        mDays!._Menu.ClearChildren();
        for (int i = 1; i <= count; i++)
        {
            string text = i.ToString(CultureInfo.InvariantCulture);
            Add(mDays, "DayItem_" + text, text);
        }
        if (day > 0)
        {
            // Positions start at 0: day 31 in a month of 30 days gives position 29, the item "30".
            // A day of 0 means none was chosen and selects nothing.
            mDays.pSelectedWidget = mDays._Menu.GetWidgetAt(Math.Min(day, count) - 1);
        }
    }

    public void OnDateChange(int year, int month, int day)
    {
        if (year != mPrvYearSelected || month != mPrvMonthSelected)
        {
            mPrvYearSelected = year;
            mPrvMonthSelected = month;
            AddDays(year, month, day);
        }
    }

    /// <summary>Updates the list of days to the chosen year and month.</summary>
    public void Update()
    {
        // Until both are chosen, the list keeps the days it already has.
        if (GetYear() is { } year && GetMonth() is { } month)
        {
            OnDateChange(year, month, GetDay() ?? 0);
        }
    }

    /// <summary>
    /// Only lets go of the lists; the widgets themselves are not destroyed.
    /// </summary>
    public void Dispose() => mYears = mMonths = mDays = null;

    private static void Add(UIDropDown menu, string name, string text)
    {
        UIWidget item = menu._Menu.AddWidget(name)!;
        // The item gets the text even if a child widget shows it, because ReadNumber reads it from
        // the item.
        item.pText = text;
        UIWidget? textWidget = item.FindWidget(TEXT_WIDGET);
        if (textWidget != null)
        {
            textWidget.pText = text;
        }
    }

    private static int? ReadNumber(UIDropDown menu) =>
        menu.pSelectedWidget != null && int.TryParse(menu.pSelectedWidget.pText, CultureInfo.InvariantCulture, out int number) ? number : null;

    private int? GetYear() => ReadNumber(mYears!);

    /// <summary>
    /// Position 0 is January and gives 1, position 11 gives 12.
    /// </summary>
    private int? GetMonth() => mMonths!.pSelectedWidget == null ? null : (mMonths._Menu.FindWidgetIndex(mMonths.pSelectedWidget) % MONTHS) + 1;

    private int? GetDay() => ReadNumber(mDays!);

    private void Fill()
    {
        mYears!._Menu.ClearChildren();
        mMonths!._Menu.ClearChildren();
        // The server's year comes first, then earlier ones: with 2024 and three years the list is
        // 2024, 2023, 2022.
        int thisYear = ServerTime.pCurrentTime.Year;
        for (int i = 0; i < mNumOfYear; i++)
        {
            string text = (thisYear - i).ToString(CultureInfo.InvariantCulture);
            Add(mYears, "YearItem_" + text, text);
        }
        for (int month = 1; month <= MONTHS; month++)
        {
            // Only the month's name is used; the year and day merely complete the date.
            string text = new DateTime(2000, month, 1).ToString("MMMM", CultureInfo.CurrentCulture);
            Add(mMonths, "MonthItem_" + text, text);
        }
        // January has 31 days, so each possible day is offered before a month is chosen. Calling
        // AddDays directly leaves the remembered year and month at 0.
        AddDays(2001, 1, 0);
    }
}
