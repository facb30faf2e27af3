namespace Fernwick;

/// <summary>Names of collections, documents and fields in the cloud.</summary>
public static class CloudNames
{
    public const string LeagueCollectionID = "league";
    public const string GlobalRankingCollectionID = "global_ranking";
    public const string BlackListUserCollectionID = "black_list_user";
    public const string BaseUsersCollectionID = "base_users";
    public const string TopOneHundredWorldUserDocumentID = "top_one_hundred_world_users";

    /// <summary>Ranking of one country; {0} is its code in small letters. Countries without a ranking of their own share the region's.</summary>
    public const string TopOneHundredCountryRankingFormatDocumentID = "top_one_hundred_{0}_users";
    public const string TopOneHundredRegionUserDocumentID = "top_one_hundred_region_users";

    public const string GlobalDocumentID = "global";
    public const string UsersID = "users";
    public const string WorldRankingGlobalUIDFieldID = "world_UID";
    public const string CountryRankingGlobalUIDFieldID = "country_UID";
    public const string MaxLevelGlobalFieldID = "max_level";
}
