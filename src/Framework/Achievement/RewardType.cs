/*
 * Names the numbers that tell what a reward or total counts; they have gaps, so they cannot serve
 * as array indexes.
 */
namespace Veltrix.Achievement;

/// <summary>The point types of rewards and point totals.</summary>
public static class RewardType
{
    public const int Points = 1;
    public const int Coins = 2;
    public const int SocialPoints = 3;
    public const int PetPoints = 4;
    public const int VCash = 5;
    public const int Item = 6;
    public const int ContestPoints = 7;
    public const int Trophies = 11;
    public const int WorldEventPoints = 21;
}
