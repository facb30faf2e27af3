namespace Fernwick;

/// Names of collections, documents and fields in the cloud.
public static class CloudNames
{
    public const string LEAGUE_COLLECTION_ID = "league";
    public const string GLOBAL_RANKING_COLLECTION_ID = "global_ranking";
    public const string BLACK_LIST_USER_COLLECTION_ID = "black_list_user";
    public const string BASE_USERS_COLLECTION_ID = "base_users";
    public const string TOP_ONE_HUNDRED_WORLD_USER_DOCUMENT_ID = "top_one_hundred_world_users";

    /// Ranking of one country; {0} is its code in small letters. Countries without a ranking of their own share the region's.
    public const string TOP_ONE_HUNDRED_COUNTRY_RANKING_FORMAT_DOCUMENT_ID = "top_one_hundred_{0}_users";
    public const string TOP_ONE_HUNDRED_REGION_USER_DOCUMENT_ID = "top_one_hundred_region_users";

    public const string GLOBAL_DOCUMENT_ID = "global";
    public const string USERS_ID = "users";
    public const string WORLD_RANKING_GLOBAL_UID_FIELD_ID = "world_UID";
    public const string COUNTRY_RANKING_GLOBAL_UID_FIELD_ID = "country_UID";
    public const string MAX_LEVEL_GLOBAL_FIELD_ID = "max_level";
}
